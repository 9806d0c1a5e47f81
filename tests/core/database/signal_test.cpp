#include "core/database/connection.h"
#include "platform/system/end_signals.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QTemporaryDir>
#include <QTimer>

#include <csignal>

// The engine would swallow the signal, and the program could only be killed.
TEST(EndSignals, LeaveTheEventLoopAlsoAfterConnecting)
{
    quitOnEndSignals();
    const QTemporaryDir folder;
    createDatabase(folder.filePath("signals.gdb"), false);
    bool late = false;
    QTimer::singleShot(0, [] { std::raise(SIGTERM); });
    QTimer::singleShot(5000, qApp, [&] {
        late = true;
        QCoreApplication::exit();
    });
    QCoreApplication::exec();
    EXPECT_FALSE(late);
    std::signal(SIGTERM, SIG_DFL);
    std::signal(SIGINT, SIG_DFL);
    std::signal(SIGHUP, SIG_DFL);
}
