#include "core/database/client/server_wait.h"
#include "screener/model/run/background_reader.h"

#include <gtest/gtest.h>

#include <QTcpServer>

// Whoever closes the screener or cancels a run isn't kept by a server that is silent.
TEST(BackgroundReader, GoesThoughItsServerIsSilent)
{
    QTcpServer server; // accepts and never answers
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
    TFIBXConnection database({}, QString("127.0.0.1/%1:/data/QJDATANEW.gdb").arg(server.serverPort()),
                             "SYSDBA", "masterkey");
    QObject owner;
    std::optional<BackgroundReader> reader(std::in_place, database, owner);
    reader->read([&] { reader->snapshot().select("SELECT 1 FROM RDB$DATABASE"); }, [] {},
                 [](const QString&) {});
    ASSERT_TRUE(server.waitForNewConnection(60000));
    reader.reset();
    EXPECT_TRUE(isServerCallLeft()) << "it has waited for the server";
}
