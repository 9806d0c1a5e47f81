#include "core/database/client/server_wait.h"
#include "core/database/connection.h"
#include "support/wait.h"

#include <gtest/gtest.h>

#include <QSemaphore>
#include <QTcpServer>
#include <QThread>

namespace {

class ServerWait : public testing::Test
{
protected:
    ServerWait()
    {
        serverPatience = 50;
        QObject::connect(&m_user, &QTimer::timeout, [this] {
            QWidget* question = QApplication::activeModalWidget();
            if (!question || question->objectName() != "stillWaiting")
                return;
            ++asked;
            if (givesUp)
                question->findChild<QPushButton*>()->click();
        });
        m_user.start(20);
    }
    ~ServerWait() override { serverPatience = m_before; }

    std::atomic_int asked = 0; // how often the windows could do something meanwhile
    bool givesUp = true;

private:
    const int m_before = serverPatience;
    QTimer m_user;
};

} // namespace

TEST_F(ServerWait, ALateAnswerClosesTheQuestion)
{
    givesUp = false;
    const auto answer = [this] {
        for (const int before = asked; asked < before + 4;)
            QThread::msleep(10);
    };
    EXPECT_TRUE(waitForServer("db", answer));
    EXPECT_THROW((void)waitForServer("db", [&] { answer(), throw std::runtime_error("no"); }),
                 std::runtime_error);
}

TEST_F(ServerWait, GivingUpAbortsTheCall)
{
    QSemaphore line;
    const auto call = [&line] {
        line.acquire();
        throw std::runtime_error("aborted");
    };
    const auto abort = [&line] { line.release(); };
    EXPECT_FALSE(waitForServer("db", call, abort));
    EXPECT_EQ(asked, 1);
    EXPECT_FALSE(waitForServer("db", call, abort, Patience::GiveUpSoon));
    EXPECT_EQ(asked, 1);
}

TEST_F(ServerWait, ASilentServerCanBeGivenUpWhileConnecting)
{
    auto server = std::make_unique<QTcpServer>(); // accepts and never answers
    ASSERT_TRUE(server->listen(QHostAddress::LocalHost));
    TFIBXConnection connection({}, QString("127.0.0.1/%1:/data/QJDATANEW.gdb").arg(server->serverPort()),
                               "SYSDBA", "masterkey");
    try {
        connection.Connect();
        ADD_FAILURE();
    } catch (const DatabaseError& error) {
        EXPECT_EQ(error.kind(), DatabaseError::Kind::ServerAway);
        EXPECT_TRUE(error.message().contains("does not answer")) << error.what();
    }
    EXPECT_THROW(connection.select("SELECT 1 FROM RDB$DATABASE"), DatabaseError);
    EXPECT_EQ(asked, 1) << "the next screen doesn't wait again";
    EXPECT_TRUE(isServerCallLeft()) << "nobody has waited for its end";
    server.reset();
    EXPECT_TRUE(waitFor([] { return !isServerCallLeft(); }));
}
