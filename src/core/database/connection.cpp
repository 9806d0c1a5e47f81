#include "core/database/connection.h"

#include "core/database/firebird_client.h"
#include "core/database/result_model.h"
#include "core/database/result_table.h"
#include "core/database/statement.h"
#include "platform/system/end_signals.h"
#include "platform/system/log.h"
#include "platform/windows/messages.h"

#include <QApplication>
#include <QDeadlineTimer>
#include <QDir>
#include <QFileInfo>
#include <QRecursiveMutex>
#include <QRegularExpression>
#include <QThread>

#include <cerrno>
#include <list>

namespace {

using Kind = DatabaseError::Kind;

constexpr size_t keptStatements = 1000; // a report laid out by templates runs some hundred
constexpr int secondsToServer = 10;
// Of 16 KB each. The engine takes no notice of isc_dpb_num_buffers.
constexpr const char* pagesInMemory = "DefaultDbCachePages = 16384";

constexpr SqlRules openRules = SqlRule::StripBrackets | SqlRule::HashLiterals | SqlRule::ShortAdminTable;

thread_local QString lastError;

// Where a database is: a file of this machine or a path on a server.
struct Target
{
    explicit Target(const QString& name) : file(name)
    {
        static const QRegularExpression serverAndPath(R"(^([^\\/:]{2,}(?:/\d+)?):(.+)$)");
        const QRegularExpressionMatch match = serverAndPath.match(name);
        if (match.hasMatch() && !QFileInfo::exists(name)) {
            server = match.captured(1);
            file = match.captured(2);
        }
    }
    bool isLocal() const { return server.isEmpty(); }
    QString shownFile() const { return QDir::toNativeSeparators(file); }

    QString server;
    QString file;
};

DatabaseError connectError(const Target& target, const QString& user, const fb::FbException& error,
                           const QString& words)
{
    if (hasCode(error, {isc_login}))
        return {Kind::LoginRefused,
                QString("The database %1 refuses the login of \"%2\".").arg(target.shownFile(), user)};
    if (!target.isLocal() &&
        hasCode(error, {isc_network_error, isc_net_connect_err, isc_net_lookup_err, isc_net_read_err,
                        isc_net_write_err, isc_unavailable, isc_connect_reject}))
        return {Kind::ServerAway, QString("The database server %1 cannot be reached.").arg(target.server)};
    if (!target.isLocal() && hasCode(error, {isc_io_open_err}))
        return {Kind::FileMissing, QString("The database server %1 cannot open the file %2.")
                                       .arg(target.server, target.shownFile())};
    if (hasCode(error, {isc_already_opened, isc_instance_conflict, isc_file_in_use, isc_lock_timeout}))
        return {Kind::FileLocked,
                QString("The database file %1 is in use by another program.").arg(target.shownFile())};
    const bool cannotRead =
        hasCode(error, {isc_io_error}) && !hasCode(error, {isc_io_open_err, isc_io_access_err});
    if (cannotRead || hasCode(error, {isc_bad_db_format, isc_db_corrupt, isc_wrong_ods, isc_badpage,
                                      isc_bad_checksum, isc_bug_check}))
        return {Kind::FileDamaged,
                QString("The database file %1 is damaged or is no database.").arg(target.shownFile())};
    return {Kind::Statement, QString("The database %1 cannot be opened: %2").arg(target.shownFile(), words)};
}

// When a signal has interrupted any earlier call of this thread, the engine takes the error for one of its
// own and repeats its call for ever.
void forgetInterruption()
{
    errno = 0;
}

FbRef<fb::IAttachment> attach(FirebirdClient& client, fb::ThrowStatusWrapper& status, const Target& target,
                              const std::function<void(fb::IXpbBuilder*)>& options, bool create = false)
{
    struct Disposer
    {
        void operator()(fb::IXpbBuilder* builder) const { builder->dispose(); }
    };
    const std::unique_ptr<fb::IXpbBuilder, Disposer> settings(
        client.util()->getXpbBuilder(&status, fb::IXpbBuilder::DPB, nullptr, 0));
    settings->insertTag(&status, isc_dpb_utf8_filename);
    settings->insertString(&status, isc_dpb_lc_ctype, "ISO8859_1");
    settings->insertInt(&status, isc_dpb_sql_dialect, SQL_DIALECT_V6);
    options(settings.get());

    const QString file = target.isLocal() ? QFileInfo(target.file).absoluteFilePath() : target.file;
    const QByteArray path = (target.isLocal() ? file : target.server + ":" + file).toUtf8();
    const unsigned length = settings->getBufferLength(&status);
    const unsigned char* buffer = settings->getBuffer(&status);
    const KeepEndSignals handlers;
    if (create)
        return FbRef(client.provider()->createDatabase(&status, path.constData(), length, buffer));
    forgetInterruption();
    return FbRef(client.provider()->attachDatabase(&status, path.constData(), length, buffer));
}

bool changesTables(const QString& sql)
{
    static const QRegularExpression definition(R"(^\s*(CREATE|ALTER|DROP|RECREATE|GRANT|REVOKE|COMMENT)\b)",
                                               QRegularExpression::CaseInsensitiveOption);
    return definition.match(sql).hasMatch();
}

void showError(const QString& message)
{
    if (QThread::currentThread() == qApp->thread())
        Messages::error(message);
    else
        QMetaObject::invokeMethod(
            qApp, [message] { Messages::error(message); }, Qt::QueuedConnection);
}

std::vector<Value> valuesFor(const BoundSql& sql, const SqlValues& values, bool upperCase)
{
    std::vector<Value> result;
    if (values.named().isEmpty())
        result.assign(values.positional().begin(), values.positional().end());
    for (const QString& name : sql.names) {
        const auto found = std::find_if(values.named().begin(), values.named().end(),
                                        [&name](const SqlValues::Named& value) {
                                            return value.name.compare(name, Qt::CaseInsensitive) == 0;
                                        });
        if (found == values.named().end())
            throw DatabaseError(Kind::Usage, QString("There is no value for :%1").arg(name));
        result.push_back(found->value);
    }
    for (Value& value : result) {
        if (upperCase && value.type() == Value::Type::Text)
            value = value.toString().toUpper();
    }
    return result;
}

} // namespace

class TFIBXConnection::Private
{
public:
    struct Prepared
    {
        QString key;
        BoundSql sql;
        std::unique_ptr<Statement> statement;
    };

    void connect();
    void disconnect();
    bool isConnected() const { return bool(attachment); }
    void requireConnection();
    void startTransaction();
    void commit();
    void rollback();
    void runDirectly(const QString& sql);

    std::shared_ptr<const ResultTable> open(const QString& sql, const SqlValues& values, SqlRules rules);
    int execute(const QString& sql, const SqlValues& values, SqlRules rules);
    template <typename Call>
    auto run(const QString& sql, const SqlValues& values, SqlRules rules, Call call);

    Prepared& prepared(const QString& sql, const SqlValues& values, SqlRules rules);
    Statement::Session session() { return {*client, *status, attachment.get(), transaction.get()}; }
    void dropObjects();
    DatabaseError refused(const fb::FbException& error, const QString& sql);

    QString libraryFolder;
    QString databaseName;
    QString userName;
    QString password;

    mutable QRecursiveMutex lock;
    QMutex attachmentLock; // for Cancel, which cannot wait for the other lock
    FirebirdClient* client = nullptr;
    std::optional<fb::ThrowStatusWrapper> status;
    FbRef<fb::IAttachment> attachment;
    FbRef<fb::ITransaction> transaction;
    std::list<Prepared> statements; // the last used first
    QHash<QString, std::list<Prepared>::iterator> statementsByKey;
    int scopes = 0; // Transaction objects alive
    QDeadlineTimer nextTry{0};
};

void TFIBXConnection::Private::connect()
{
    if (isConnected())
        return;
    const Target target(databaseName);
    if (target.isLocal() && !QFileInfo(target.file).isFile())
        throw DatabaseError(Kind::FileMissing,
                            QString("The database file %1 was not found.").arg(target.shownFile()));
    if (!client) {
        client = &FirebirdClient::forFolder(libraryFolder);
        status.emplace(client->master()->getStatus());
    }
    try {
        FbRef<fb::IAttachment> opened = attach(*client, *status, target, [&](fb::IXpbBuilder* settings) {
            settings->insertString(&*status, isc_dpb_user_name, userName.toUtf8().constData());
            settings->insertString(&*status, isc_dpb_password, password.toUtf8().constData());
            if (target.isLocal())
                settings->insertString(&*status, isc_dpb_config, pagesInMemory);
            else
                settings->insertInt(&*status, isc_dpb_connect_timeout, secondsToServer);
        });
        const QMutexLocker guard(&attachmentLock);
        attachment = std::move(opened);
    } catch (const fb::FbException& error) {
        nextTry.setRemainingTime(secondsToServer * 1000);
        throw connectError(target, userName, error, client->words(error));
    }
    startTransaction();
}

// After a lost connection every screen would wait for the server again and again.
void TFIBXConnection::Private::requireConnection()
{
    if (isConnected())
        return;
    if (scopes > 0 || !nextTry.hasExpired())
        throw DatabaseError(Kind::NotConnected, "Database Not Connected");
    connect();
}

void TFIBXConnection::Private::startTransaction()
{
    static const unsigned char settings[] = {isc_tpb_version3,
                                             isc_tpb_write,
                                             isc_tpb_read_committed,
                                             isc_tpb_rec_version,
                                             isc_tpb_wait,
                                             isc_tpb_lock_timeout,
                                             4,
                                             10,
                                             0,
                                             0,
                                             0};
    transaction.reset(attachment->startTransaction(&*status, sizeof settings, settings));
}

void TFIBXConnection::Private::dropObjects()
{
    statementsByKey.clear();
    statements.clear();
    transaction.reset();
    const QMutexLocker guard(&attachmentLock);
    attachment.reset();
}

void TFIBXConnection::Private::disconnect()
{
    if (!isConnected())
        return;
    statementsByKey.clear();
    statements.clear();
    try {
        transaction->rollback(&*status);
        transaction.forget();
        const QMutexLocker guard(&attachmentLock);
        forgetInterruption();
        attachment->detach(&*status);
        attachment.forget();
    } catch (const fb::FbException&) {
        // The server is away: there is nothing left to end.
    }
    dropObjects();
}

DatabaseError TFIBXConnection::Private::refused(const fb::FbException& error, const QString& sql)
{
    const QString words = client->words(error);
    if (hasCode(error, {isc_network_error, isc_net_read_err, isc_net_write_err, isc_lost_db_connection,
                        isc_conn_lost, isc_att_shutdown, isc_shutdown, isc_bad_db_handle})) {
        dropObjects();
        nextTry = QDeadlineTimer(0);
        const Target target(databaseName);
        const QString message = QString("The connection to the database %1 was lost.")
                                    .arg(target.isLocal() ? target.shownFile() : databaseName);
        qCWarning(sqlLog).noquote() << message << words;
        return {Kind::ConnectionLost, message, sql};
    }
    qCWarning(sqlLog).noquote() << words + "\n" + sql;
    return {Kind::Statement, words, sql};
}

void TFIBXConnection::Private::runDirectly(const QString& sql)
{
    const QByteArray text = sql.toLatin1();
    try {
        attachment->execute(&*status, transaction.get(), text.size(), text.constData(), SQL_DIALECT_V6,
                            nullptr, nullptr, nullptr, nullptr);
    } catch (const fb::FbException& error) {
        throw refused(error, sql);
    }
}

void TFIBXConnection::Private::commit()
{
    if (!isConnected() || scopes > 0)
        return;
    try {
        transaction->commit(&*status);
        transaction.forget();
        startTransaction();
    } catch (const fb::FbException& error) {
        const DatabaseError problem = refused(error, "COMMIT");
        rollback(); // what was refused once would fail every later commit too
        throw problem;
    }
}

void TFIBXConnection::Private::rollback()
{
    if (!isConnected())
        return;
    if (scopes > 0) {
        runDirectly(QString("ROLLBACK TO SAVEPOINT SCOPE%1").arg(scopes));
        return;
    }
    try {
        transaction->rollback(&*status);
        transaction.forget();
        startTransaction();
    } catch (const fb::FbException& error) {
        throw refused(error, "ROLLBACK");
    }
}

TFIBXConnection::Private::Prepared&
TFIBXConnection::Private::prepared(const QString& sql, const SqlValues& values, SqlRules rules)
{
    const bool byName = !values.named().isEmpty();
    const QString key = QChar(u'0' + rules.toInt() * 2 + byName) + sql;
    if (const auto known = statementsByKey.constFind(key); known != statementsByKey.cend()) {
        statements.splice(statements.begin(), statements, *known);
        return statements.front();
    }
    if (statements.size() >= keptStatements) {
        statementsByKey.remove(statements.back().key);
        statements.pop_back();
    }
    statements.push_front({key, findParameters(rewriteSql(sql, rules), byName), nullptr});
    statementsByKey.insert(key, statements.begin());
    return statements.front();
}

template <typename Call>
auto TFIBXConnection::Private::run(const QString& sql, const SqlValues& values, SqlRules rules, Call call)
{
    // A table cannot be changed while a prepared statement refers to it.
    const bool keepsNoStatement = changesTables(sql);
    if (keepsNoStatement) {
        statementsByKey.clear();
        statements.clear();
    }
    Prepared& entry = prepared(sql, values, rules);
    const auto forget = [this, &entry] {
        statementsByKey.remove(entry.key);
        statements.pop_front();
    };
    try {
        const std::vector<Value> bound = valuesFor(entry.sql, values, rules.testFlag(SqlRule::UpperCase));
        if (!entry.statement || !entry.statement->fits(bound))
            entry.statement = std::make_unique<Statement>(session(), entry.sql, bound);
        const auto result = call(*entry.statement, bound);
        if (keepsNoStatement)
            forget();
        return result;
    } catch (const fb::FbException& error) {
        const QString text = entry.sql.text;
        forget();
        throw refused(error, text);
    } catch (const DatabaseError& error) {
        qCWarning(sqlLog).noquote() << error.message() + "\n" + entry.sql.text;
        forget();
        throw;
    }
}

std::shared_ptr<const ResultTable> TFIBXConnection::Private::open(const QString& sql, const SqlValues& values,
                                                                  SqlRules rules)
{
    const QMutexLocker guard(&lock);
    requireConnection();
    return run(sql, values, rules, [this](Statement& statement, const std::vector<Value>& bound) {
        return statement.open(session(), bound);
    });
}

int TFIBXConnection::Private::execute(const QString& sql, const SqlValues& values, SqlRules rules)
{
    return run(sql, values, rules, [this](Statement& statement, const std::vector<Value>& bound) {
        return statement.execute(session(), bound);
    });
}

TFIBXConnection::TFIBXConnection(const QString& libraryBase, const QString& databaseName,
                                 const QString& userName, const QString& password)
    : d(std::make_unique<Private>())
{
    const QFileInfo base(libraryBase);
    d->libraryFolder = base.suffix().isEmpty() || base.isDir() ? libraryBase : base.path();
    d->databaseName = databaseName;
    d->userName = userName;
    d->password = password;
}

TFIBXConnection::~TFIBXConnection()
{
    Disconnect();
    if (d->status)
        d->status->dispose();
}

void TFIBXConnection::Connect()
{
    const QMutexLocker guard(&d->lock);
    d->connect();
}

void TFIBXConnection::Disconnect()
{
    const QMutexLocker guard(&d->lock);
    d->disconnect();
}

bool TFIBXConnection::Connected() const
{
    const QMutexLocker guard(&d->lock);
    return d->isConnected();
}

void TFIBXConnection::Commit()
{
    const QMutexLocker guard(&d->lock);
    d->commit();
}

void TFIBXConnection::Rollback()
{
    const QMutexLocker guard(&d->lock);
    d->rollback();
}

TRecordSet TFIBXConnection::select(const QString& sql, const SqlValues& values, LetterCase letters)
{
    return TRecordSet(d->open(sql, values, letters == LetterCase::Upper ? SqlRule::UpperCase : SqlRules()));
}

Value TFIBXConnection::selectValue(const QString& sql, const SqlValues& values, LetterCase letters)
{
    const TRecordSet set = select(sql, values, letters);
    return set.FieldCount() > 0 ? set.FieldAsVariant(0) : Value();
}

int TFIBXConnection::execute(const QString& sql, const SqlValues& values)
{
    const QMutexLocker guard(&d->lock);
    d->requireConnection();
    const int changed = d->execute(sql, values, {});
    d->commit();
    return changed;
}

bool TFIBXConnection::OpenRecordSet(TRecordSet& set, const QString& sql, const SqlValues& values,
                                    LetterCase letters)
{
    set.Close();
    try {
        set = TRecordSet(
            d->open(sql, values, letters == LetterCase::Upper ? openRules | SqlRule::UpperCase : openRules));
        return true;
    } catch (const DatabaseError& error) {
        lastError = error.message();
        return false;
    }
}

bool TFIBXConnection::OpenQuery(TFBQuery& query, const QString& sql, const SqlValues& values,
                                LetterCase letters)
{
    query.Close();
    const SqlRules rules = letters == LetterCase::Upper ? openRules | SqlRule::UpperCase : openRules;
    try {
        query.m_run = [this, sql, values, rules] { return d->open(sql, values, rules); };
        query.ExecQuery();
        return true;
    } catch (const DatabaseError& error) {
        query.Close();
        lastError = error.message();
        return false;
    }
}

bool TFIBXConnection::ExecSQL(const QString& sql, const SqlValues& values, bool commit, SqlRules rules)
{
    QString message;
    {
        const QMutexLocker guard(&d->lock);
        if (!d->isConnected())
            throw DatabaseError(Kind::NotConnected, "Database Not Connected");
        try {
            d->execute(sql, values, rules);
            if (commit)
                d->commit();
            return true;
        } catch (const DatabaseError& error) {
            message = error.message();
        }
    }
    lastError = message;
    showError(message);
    return false;
}

bool TFIBXConnection::ExecParams(const QString& sql, const QList<Value>& values)
{
    SqlValues bound;
    for (const Value& value : values) {
        const bool blank = value.type() == Value::Type::Text && value.toString().trimmed().isEmpty();
        bound.add(QString("P%1").arg(bound.named().size()), blank ? Value() : value);
    }
    try {
        execute(sql, bound);
        return true;
    } catch (const DatabaseError& error) {
        lastError = error.message();
        return false;
    }
}

bool TFIBXConnection::TableExists(const QString& name, bool keepCase)
{
    if (!Connected())
        throw DatabaseError(Kind::NotConnected, "Database Not Connected");
    const Value count = selectValue("SELECT COUNT(*) FROM RDB$RELATIONS WHERE RDB$RELATION_NAME = :NAME",
                                    {{"NAME", keepCase ? name : name.toUpper()}});
    return count.toInteger() == 1;
}

std::unique_ptr<ResultModel> TFIBXConnection::OpenDataSource(const QString& sql, const SqlValues& values)
{
    if (!Connected())
        throw DatabaseError(Kind::NotConnected, "Database Not Connected");
    try {
        auto model = std::make_unique<ResultModel>();
        AttachDataSet(sql, *model, values);
        return model;
    } catch (const DatabaseError& error) {
        lastError = error.message();
        showError(lastError);
        return nullptr;
    }
}

void TFIBXConnection::AttachDataSet(const QString& sql, ResultModel& model, const SqlValues& values)
{
    model.show(select(sql, values));
}

std::unique_ptr<TFIBXConnection> TFIBXConnection::another() const
{
    return std::make_unique<TFIBXConnection>(d->libraryFolder, d->databaseName, d->userName, d->password);
}

QString TFIBXConnection::LastError() const
{
    return lastError;
}

void TFIBXConnection::Cancel()
{
    const QMutexLocker guard(&d->attachmentLock);
    if (!d->attachment)
        return;
    fb::CheckStatusWrapper status(d->client->master()->getStatus());
    d->attachment->cancelOperation(&status, fb_cancel_raise); // refused when nothing runs
    status.dispose();
}

const QString& TFIBXConnection::DatabaseName() const
{
    return d->databaseName;
}

Transaction::Transaction(TFIBXConnection& connection) : m_connection(*connection.d)
{
    m_connection.lock.lock();
    try {
        m_connection.requireConnection();
        m_savepoint = QString("SCOPE%1").arg(m_connection.scopes + 1);
        m_connection.runDirectly("SAVEPOINT " + m_savepoint);
        ++m_connection.scopes;
    } catch (...) {
        m_connection.lock.unlock();
        throw;
    }
}

Transaction::~Transaction()
{
    if (m_open) {
        try {
            m_connection.rollback();
        } catch (const DatabaseError&) {
            // Logged; a lost connection has rolled back already.
        }
        --m_connection.scopes;
    }
    m_connection.lock.unlock();
}

void Transaction::commit()
{
    if (!m_connection.isConnected())
        throw DatabaseError(Kind::NotConnected, "Database Not Connected");
    m_connection.runDirectly("RELEASE SAVEPOINT " + m_savepoint);
    --m_connection.scopes;
    m_open = false;
    m_connection.commit();
}

void createDatabase(const QString& fileName, bool safeWrites)
{
    FirebirdClient& client = FirebirdClient::forFolder({});
    fb::ThrowStatusWrapper status(client.master()->getStatus());
    const auto cleanUp = qScopeGuard([&status] { status.dispose(); });
    try {
        FbRef<fb::IAttachment> attachment = attach(
            client, status, Target(fileName),
            [&](fb::IXpbBuilder* settings) {
                settings->insertString(&status, isc_dpb_user_name, "SYSDBA");
                settings->insertInt(&status, isc_dpb_page_size, 8192);
                settings->insertString(&status, isc_dpb_set_db_charset, "ISO8859_1");
                settings->insertInt(&status, isc_dpb_force_write, safeWrites);
            },
            true);
        FbRef<fb::ITransaction> transaction(attachment->startTransaction(&status, 0, nullptr));
        const QByteArray sql = "ALTER CHARACTER SET ISO8859_1 SET DEFAULT COLLATION PT_BR";
        attachment->execute(&status, transaction.get(), sql.size(), sql.constData(), SQL_DIALECT_V6, nullptr,
                            nullptr, nullptr, nullptr);
        transaction->commit(&status);
        transaction.forget();
        attachment->detach(&status);
        attachment.forget();
    } catch (const fb::FbException& error) {
        throw DatabaseError(Kind::Statement,
                            QString("The database file %1 cannot be made: %2")
                                .arg(QDir::toNativeSeparators(fileName), client.words(error)));
    }
}

void setSafeWrites(const QString& fileName, bool on)
{
    FirebirdClient& client = FirebirdClient::forFolder({});
    fb::ThrowStatusWrapper status(client.master()->getStatus());
    const auto cleanUp = qScopeGuard([&status] { status.dispose(); });
    const Target target(fileName);
    try {
        FbRef<fb::IAttachment> attachment = attach(client, status, target, [&](fb::IXpbBuilder* settings) {
            settings->insertString(&status, isc_dpb_user_name, "SYSDBA");
            settings->insertInt(&status, isc_dpb_force_write, on);
        });
        attachment->detach(&status);
        attachment.forget();
    } catch (const fb::FbException& error) {
        throw connectError(target, "SYSDBA", error, client.words(error));
    }
}

QString TimeOfDayText(const QString& text)
{
    const bool isNow = text.compare("now", Qt::CaseInsensitive) == 0;
    const QDateTime time = isNow ? QDateTime::currentDateTime() : Value(text).toDateTime();
    return time.toString("hh:mm:ss");
}
