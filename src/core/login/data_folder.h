#pragma once

#include <QString>

class SingleInstance;

// The folder with the database and the files that belong to it.
class DataFolder
{
public:
    explicit DataFolder(const QString& typed); // as typed or stored; "\" and any letter case will do

    const QString& path() const { return m_path; }         // ends with "/"; empty when nothing was typed
    const QString& database() const { return m_database; } // a file, or "server:path"

    // Why the program can't start with it, for the user; empty when it can.
    QString problem() const;

private:
    QString m_path;
    QString m_database;
};

// Makes this program the only one that works with the folder. False when another one does: that one comes
// forward, and this one should end.
bool claimFolder(SingleInstance& program, const QString& path);

// Makes g_Connection and connects it, with the database login that the settings name. Throws a DatabaseError.
void openDatabase(const DataFolder& folder);
void closeDatabase();
