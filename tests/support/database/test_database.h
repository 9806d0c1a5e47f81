#pragma once

#include "core/database/connection.h"

#include <QTemporaryDir>

#include <memory>

// The second has the same companies, as if none had ever split its shares.
enum class Sample { Usual, WithoutSplits };

// A database file of the test's own; it goes away with the object.
class TestDatabase
{
public:
    // A small one, empty but for what the statements make. Each is committed.
    explicit TestDatabase(const QStringList& statements = {});

    QString fileName() const { return m_folder.filePath("QJDATANEW.gdb"); }
    QString folder() const { return m_folder.path(); }
    // Connected as soon as it is used.
    TFIBXConnection& connection() { return *m_connection; }
    TFIBXConnection* operator->() { return m_connection.get(); }

private:
    friend std::unique_ptr<TestDatabase> sampleDatabaseCopy(Sample sample);
    struct CopyOf
    {
        QString fileName;
    };
    explicit TestDatabase(const CopyOf& original);

    QTemporaryDir m_folder;
    std::unique_ptr<TFIBXConnection> m_connection;
};

// A copy of the sample database with its invented companies. CTest makes the original first; by hand, build
// the target sample_database.
std::unique_ptr<TestDatabase> sampleDatabaseCopy(Sample sample = Sample::Usual);
