#pragma once

#include "core/database/database_error.h"
#include "core/database/fb_query.h"
#include "core/database/record_set.h"
#include "core/database/sql_text.h"
#include "core/database/value.h"

#include <QSet>

#include <chrono>
#include <memory>

class ResultModel;

enum class LetterCase {
    Upper,    // names in double quotes are upper-cased too, and bound texts compare in capitals
    AsWritten // nothing is changed: for user ids, passwords and all that must match exactly
};

// One attachment to a database. Reading leaves no trace on the server; each save is a transaction of its own,
// and until it ends, reading sees its work. Every call holds the connection's own re-entrant lock, so any
// thread may use it; results are read whole and need no lock. When a server stays silent, the user may give
// up waiting; the call then throws. When a server has closed the connection, the next call opens it again and
// goes on, unless something was lost with it.
class TFIBXConnection
{
public:
    // The client library is taken from the folder of libraryBase, when one lies there, else from the system.
    // databaseName is a file, opened in this process, or "server:path".
    TFIBXConnection(const QString& libraryBase, const QString& databaseName, const QString& userName,
                    const QString& password);
    ~TFIBXConnection();
    TFIBXConnection(const TFIBXConnection&) = delete;
    TFIBXConnection& operator=(const TFIBXConnection&) = delete;

    // Throws a DatabaseError that names the file or server in plain words.
    void Connect();
    void Disconnect();
    bool Connected() const;
    // Closes every connection of the program that nobody has used for so long, until its next call: the
    // supplier can replace a database only while nobody holds it.
    static void leaveUnused(std::chrono::milliseconds time);
    // How often it was opened. After another time, other data may be there.
    int timesOpened() const;
    void Commit();
    void Rollback();

    // These throw a DatabaseError, and connect when needed.
    TRecordSet select(const QString& sql, const SqlValues& values = {},
                      LetterCase letters = LetterCase::AsWritten);
    // The first cell, or Null when there is no row.
    Value selectValue(const QString& sql, const SqlValues& values = {},
                      LetterCase letters = LetterCase::AsWritten);
    // Commits at once, except within a Transaction; where somebody else is just changing the same, after him.
    // Returns the number of rows changed.
    int execute(const QString& sql, const SqlValues& values = {});

    // These connect when needed. When the statement fails they give false and a closed result; LastError()
    // tells why.
    // "[" and "]" are dropped and #text# is a literal; literals and bound values are left alone.
    bool OpenRecordSet(TRecordSet& set, const QString& sql, const SqlValues& values = {},
                       LetterCase letters = LetterCase::Upper);
    bool OpenQuery(TFBQuery& query, const QString& sql, const SqlValues& values = {},
                   LetterCase letters = LetterCase::Upper);

    // Tells the user through OnError when the statement fails. Throws "Database Not Connected" when that is
    // so.
    bool ExecSQL(const QString& sql, const SqlValues& values = {}, bool commit = true, SqlRules rules = {});
    // Binds :P0, :P1, ...; blank texts become Null. Commits. Shows nothing.
    bool ExecParams(const QString& sql, const QList<Value>& values);
    bool TableExists(const QString& name, bool keepCase = false);
    // For work: a table whose rows belong to this connection alone, and go with it. Gives whether it is one;
    // an ordinary table of that name, from before, is replaced, but while somebody uses it all share its
    // rows. To be called before each filling.
    bool makeWorkTable(const QString& name, const QString& columns);
    // Columns of a table in capitals; none: there is no such table. Letter case counts in its name.
    QSet<QString> columnsOf(const QString& table);

    // For a table view. Shows the user why not, and gives nothing, when the statement fails.
    std::unique_ptr<ResultModel> OpenDataSource(const QString& sql, const SqlValues& values = {});
    // Fills a model again; throws.
    void AttachDataSet(const QString& sql, ResultModel& model, const SqlValues& values = {});

    // Why the last call in this thread that gave false did so.
    QString LastError() const;

    // A second connection to the same database, for long work on a thread of its own: screens need not wait
    // for it. A snapshot refuses every change but those of its own work tables, whatever a statement calls,
    // and shows the database as it was at its first reading; after a Commit, at the next one.
    enum class Access { Full, Snapshot };
    std::unique_ptr<TFIBXConnection> another(Access access = Access::Full) const;
    // Ends the statement that another thread is running; its call fails.
    void Cancel();
    // The same for a server that is silent: the connection goes, too, and nothing can be read any more.
    void giveUp();

    const QString& DatabaseName() const;

private:
    friend class Transaction;
    class Private;
    std::unique_ptr<Private> d;
};

// Several statements that hold together or not at all. Other threads wait meanwhile. What somebody else has
// saved since it began can't be changed: that throws a Conflict. What is not committed at the end of the
// scope is rolled back; work done before it stays. Scopes nest; only the outermost commit is final.
//
//   Transaction save(*g_Connection);
//   g_Connection->execute(...);
//   g_Connection->execute(...);
//   save.commit();
//
// A table made within it cannot be filled within it: create tables before.
class Transaction
{
public:
    // With the name of a table, nobody else writes into that until the end; others wait.
    explicit Transaction(TFIBXConnection& connection, const QString& ownTable = {});
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;

    void commit();

private:
    TFIBXConnection::Private& m_connection;
    QString m_savepoint;
    bool m_startedSaving = false;
    bool m_open = true;
};

// Makes an empty database file whose texts compare without letter case. With safeWrites off, a power failure
// may damage the file, and filling it is much faster.
void createDatabase(const QString& fileName, bool safeWrites = true);
void setSafeWrites(const QString& fileName, bool on);

// "now", or a date and time as text, gives "hh:mm:ss".
QString TimeOfDayText(const QString& text);
