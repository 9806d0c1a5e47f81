#pragma once

#include "core/login/data_folder.h"
#include "core/login/login.h"
#include "core/login/temp_files.h"
#include "core/session/installation.h"
#include "core/session/session.h"
#include "support/database/test_database.h"
#include "support/fakes.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

// A folder with a database of its own, opened as the program does it, and empty settings.
class Login : public testing::Test
{
protected:
    void SetUp() override
    {
        qputenv("QUORINDALE_SETTINGS", m_settings.filePath("settings").toUtf8());
        m_database->connection().Disconnect();
        openDatabase(DataFolder(m_database->folder()));
    }
    void TearDown() override
    {
        clearTempFiles();
        closeDatabase();
        g_Session = {};
        qputenv("QUORINDALE_SETTINGS", m_before);
    }
    void setUser(const char* column, const Value& value)
    {
        g_Connection->execute(QString("UPDATE USERMAS SET %1 = :V WHERE USERID = 'ANALYST'").arg(column),
                              {{"V", value}});
    }

    QByteArray m_before = qgetenv("QUORINDALE_SETTINGS");
    QTemporaryDir m_settings;
    std::unique_ptr<TestDatabase> m_database = sampleDatabaseCopy();
};
