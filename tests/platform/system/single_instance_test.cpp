#include "platform/system/single_instance.h"

#include <gtest/gtest.h>

#include <QSignalSpy>

TEST(SingleInstance, ALaterStartCallsTheFirst)
{
    const QString purpose = QString("test %1").arg(QCoreApplication::applicationPid());
    SingleInstance first(purpose);
    ASSERT_TRUE(first.isFirst());
    QSignalSpy calls(&first, &SingleInstance::called);

    EXPECT_TRUE(SingleInstance(purpose + " other").isFirst());
    const SingleInstance second(purpose);
    EXPECT_FALSE(second.isFirst());
    EXPECT_TRUE(second.callFirst());
    EXPECT_TRUE(calls.wait());
}
