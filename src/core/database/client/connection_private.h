#pragma once

#include "core/database/client/attachment.h"
#include "core/database/client/statement.h"
#include "core/database/connection.h"

#include <QDeadlineTimer>
#include <QRecursiveMutex>
#include <QRegularExpression>

#include <list>
#include <optional>

// What a connection consists of. All but "open" is called with the lock held, and what is below "ask" through
// it: that may wait for a server.
class TFIBXConnection::Private
{
public:
    Private(const QString& libraryFolder, const QString& databaseName, const QString& userName,
            const QString& password);
    ~Private();

    void connect();
    void disconnect();
    bool isConnected() const { return bool(attachment); }
    void requireConnection();

    // Connects when needed.
    std::shared_ptr<const ResultTable> open(const QString& sql, const SqlValues& values, SqlRules rules);

    // Runs the call; a server that stays silent costs the connection, not the program.
    void ask(const std::function<void()>& call);
    template <typename Call>
    auto answerTo(Call call)
    {
        decltype(call()) answer = {};
        ask([&] { answer = call(); });
        return answer;
    }

    int execute(const QString& sql, const SqlValues& values, SqlRules rules);
    void runDirectly(const QString& sql);
    bool isSaving() const { return bool(saving); }
    void commit();
    void rollback();
    void giveUpSaving();
    // Starts to save, runs the call and commits, unless told otherwise. What fails leaves nothing open that
    // wasn't open before.
    template <typename Call>
    auto save(bool commitAtOnce, Call call);

    const QString libraryFolder;
    const QString databaseName;
    const DatabasePlace place;
    const QString userName;
    const QString password;

    // For statements that people write: all reading sees one moment, nothing is ever saved, and nobody reads
    // passwords.
    bool isSnapshot = false;

    mutable QRecursiveMutex lock;
    int scopes = 0; // Transaction objects alive
    FbRef<fb::IAttachment> attachment;
    QMutex attachmentLock; // for those who cannot wait for the other lock
    FirebirdClient* client = nullptr;
    QHash<QString, QSet<QString>> columns; // of tables, until one is changed

private:
    struct Prepared
    {
        QString key;
        BoundSql sql;
        std::unique_ptr<Statement> statement;
    };

    std::shared_ptr<const ResultTable> fetch(const QString& sql, const SqlValues& values, SqlRules rules);
    void refuseSecrets(const QString& sql);
    QRegularExpression secretNames();
    Prepared& prepared(const QString& sql, const SqlValues& values, SqlRules rules);
    template <typename Call>
    auto run(const QString& sql, const SqlValues& values, SqlRules rules, Call call);
    Statement::Session session();
    void letGoOfTables();
    void startReading();
    void startSaving();
    void dropObjects();
    DatabaseError refused(const fb::FbException& error, const QString& sql);
    bool wait(const std::function<void()>& call, const std::function<void()>& abort);
    void abort();

    std::optional<fb::ThrowStatusWrapper> status;
    // All reading goes through one transaction that lasts as long as the connection. It can't write and sees
    // what others have committed, so the server needs to keep nothing for it. Whatever changes data opens a
    // second one, and reading goes through that until it ends: it sees what isn't committed yet.
    FbRef<fb::ITransaction> reading;
    FbRef<fb::ITransaction> saving;
    DatabasePlace::Identity file;   // that was opened
    std::list<Prepared> statements; // the last used first
    QHash<QString, std::list<Prepared>::iterator> statementsByKey;
    std::optional<QRegularExpression> secrets;
    QDeadlineTimer nextTry{0};
    bool isWaiting = false;
};

template <typename Call>
auto TFIBXConnection::Private::save(bool commitAtOnce, Call call)
{
    const bool wasSaving = bool(saving);
    startSaving();
    try {
        const auto result = call();
        if (commitAtOnce)
            commit();
        return result;
    } catch (...) {
        if (!wasSaving)
            giveUpSaving();
        throw;
    }
}
