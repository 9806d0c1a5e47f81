#pragma once

#include "reports/screen_registry.h"
#include "shell/main_form.h"
#include "support/database/test_session.h"
#include "support/fakes.h"

#include <gtest/gtest.h>

// The main window with all screens, as a user finds it after the login.
class WholeProgram : public testing::Test
{
protected:
    struct AllScreens : ScreenRegistry
    {
        AllScreens() { addAll(); }
    };

    TestSession session;
    AllScreens screens;
    TMainForm form{screens};
    const FakeMessages messages;
};
