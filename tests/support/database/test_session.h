#pragma once

#include "core/session/session.h"
#include "support/database/test_database.h"

// Logs a user in to g_Connection without a password; nothing is recorded. Throws when there is no such user.
void beginSession(const QString& userId);

// A user logged in to a copy of the sample database, as every screen finds it. Making one takes a moment: a
// test program needs one for all its tests, unless they change the data.
class TestSession
{
public:
    explicit TestSession(const QString& userId = "ANALYST", Sample sample = Sample::Usual);
    ~TestSession();
    TestSession(const TestSession&) = delete;
    TestSession& operator=(const TestSession&) = delete;

    TFIBXConnection& connection() { return m_database->connection(); }
    TFIBXConnection* operator->() { return &connection(); }

private:
    std::unique_ptr<TestDatabase> m_database;
    const Session m_before = g_Session;
    TFIBXConnection* const m_connectionBefore = g_Connection;
};
