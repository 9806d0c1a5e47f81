#include "platform/system/single_instance.h"

#include <gtest/gtest.h>

#include <QSignalSpy>

TEST(SingleInstance, ALaterStartCallsTheFirst)
{
    const QString purpose = QString("test %1").arg(QCoreApplication::applicationPid());
    SingleInstance first;
    ASSERT_TRUE(first.claim(purpose));
    QSignalSpy calls(&first, &SingleInstance::called);

    SingleInstance second;
    EXPECT_TRUE(second.claim(purpose + " other"));
    EXPECT_FALSE(second.claim(purpose));
    EXPECT_TRUE(second.callFirst());
    EXPECT_TRUE(calls.wait());

    EXPECT_TRUE(first.claim(purpose + " other")) << "given up by the second";
    EXPECT_TRUE(second.claim(purpose));
    EXPECT_FALSE(first.claim(purpose));
    EXPECT_TRUE(first.callFirst());
}
