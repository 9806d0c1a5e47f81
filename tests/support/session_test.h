#pragma once

#include "support/database/test_session.h"

#include <gtest/gtest.h>

// Tests of a user logged in to a copy of the sample database. One copy serves all tests of a fixture; those
// that change data use one of their own.
class SessionTest : public testing::Test
{
protected:
    static void SetUpTestSuite() { session() = std::make_unique<TestSession>(); }
    static void TearDownTestSuite() { session().reset(); }
    static std::unique_ptr<TestSession>& session()
    {
        static std::unique_ptr<TestSession> open;
        return open;
    }
    static TFIBXConnection& database() { return session()->connection(); }
};
