#include "support/database/test_database.h"

#include <QFileInfo>

#include <filesystem>

TestDatabase::TestDatabase(const CopyOf& original)
    : m_connection(std::make_unique<TFIBXConnection>(QString(), fileName(), "SYSDBA", "masterkey"))
{
    // QFile::copy() waits until the disk has it, which tests by the hundred don't need.
    std::filesystem::copy_file(QFileInfo(original.fileName).filesystemFilePath(),
                               QFileInfo(fileName()).filesystemFilePath());
    QFile::setPermissions(fileName(), QFile::ReadOwner | QFile::WriteOwner);
    setSafeWrites(fileName(), false);
}

TestDatabase::TestDatabase(const QStringList& statements)
    : m_connection(std::make_unique<TFIBXConnection>(QString(), fileName(), "SYSDBA", "masterkey"))
{
    createDatabase(fileName(), false);
    for (const QString& sql : statements)
        m_connection->execute(sql);
}

std::unique_ptr<TestDatabase> sampleDatabaseCopy(Sample sample)
{
    return std::unique_ptr<TestDatabase>(
        new TestDatabase(TestDatabase::CopyOf{sample == Sample::Usual ? SAMPLE_DATABASE : WITHOUT_SPLITS}));
}
