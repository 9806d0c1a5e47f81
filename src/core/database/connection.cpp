#include "core/database/connection.h"

#include "core/database/client/connection_private.h"
#include "core/database/result_model.h"
#include "platform/windows/messages.h"

#include <QCoreApplication>
#include <QFileInfo>
#include <QThread>

namespace {

using Kind = DatabaseError::Kind;

constexpr SqlRules openRules = SqlRule::StripBrackets | SqlRule::HashLiterals | SqlRule::ShortAdminTable;

thread_local QString lastError;

void showError(const QString& message)
{
    if (QThread::currentThread() == qApp->thread())
        Messages::error(message);
    else
        QMetaObject::invokeMethod(
            qApp, [message] { Messages::error(message); }, Qt::QueuedConnection);
}

QString folderOf(const QString& libraryBase)
{
    const QFileInfo base(libraryBase);
    return base.suffix().isEmpty() || base.isDir() ? libraryBase : base.path();
}

} // namespace

TFIBXConnection::TFIBXConnection(const QString& libraryBase, const QString& databaseName,
                                 const QString& userName, const QString& password)
    : d(std::make_unique<Private>(folderOf(libraryBase), databaseName, userName, password))
{
}

TFIBXConnection::~TFIBXConnection()
{
    Disconnect();
}

void TFIBXConnection::Connect()
{
    const QMutexLocker guard(&d->lock);
    d->connect();
}

void TFIBXConnection::Disconnect()
{
    const QMutexLocker guard(&d->lock);
    d->isOpen = false;
    d->disconnect();
}

void TFIBXConnection::leaveUnused(std::chrono::milliseconds time)
{
    Private::leaveUnused(time);
}

int TFIBXConnection::timesOpened() const
{
    const QMutexLocker guard(&d->lock);
    return d->timesOpened;
}

bool TFIBXConnection::Connected() const
{
    const QMutexLocker guard(&d->lock);
    return d->isConnected();
}

void TFIBXConnection::Commit()
{
    const QMutexLocker guard(&d->lock);
    d->ask([this] { d->commit(); });
}

void TFIBXConnection::Rollback()
{
    const QMutexLocker guard(&d->lock);
    d->ask([this] { d->rollback(); });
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
    return d->answerConnected([&] { return d->save(true, [&] { return d->execute(sql, values, {}); }); });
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
        d->requireOpen();
        try {
            d->answerConnected(
                [&] { return d->save(commit, [&] { return d->execute(sql, values, rules); }); });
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
    const QMutexLocker guard(&d->lock);
    d->requireOpen();
    const Value count = selectValue("SELECT COUNT(*) FROM RDB$RELATIONS WHERE RDB$RELATION_NAME = :NAME",
                                    {{"NAME", keepCase ? name : name.toUpper()}});
    return count.toInteger() == 1;
}

bool TFIBXConnection::makeWorkTable(const QString& name, const QString& columns)
{
    constexpr int ordinary = 0; // RDB$RELATION_TYPE
    constexpr int mostAttempts = 5;
    const QMutexLocker guard(&d->lock);
    const QDeadlineTimer patience(std::chrono::seconds(5));
    bool isOnlyOne = false;
    for (int attempt = 1;; ++attempt) {
        const bool isLast = attempt >= mostAttempts;
        const TRecordSet table =
            select("SELECT COALESCE(RDB$RELATION_TYPE, 0), RDB$FORMAT FROM RDB$RELATIONS "
                   "WHERE RDB$RELATION_NAME = ?",
                   {name});
        const bool isThere = !table.Eof(), isHalfMade = isThere && table.FieldIsNull(1);
        const bool hasOwnRows = isThere && !isHalfMade && table.FieldAsInteger(0) != ordinary;
        if (hasOwnRows || (isThere && (isLast || d->sharedTables.contains(name)))) {
            d->noteWorkTable(name, hasOwnRows);
            return hasOwnRows;
        }
        // A connection that was refused a table may leave the next one half made, so it ends. One that would
        // lose something lets another do the work, unless the database allows no second one.
        const bool isOwn = d->hasNothingToLose() || (isOnlyOne && !d->isSaving());
        const std::unique_ptr<TFIBXConnection> another = isOwn ? nullptr : this->another();
        Private& maker = isOwn ? *d : *another->d;
        const QMutexLocker guardMaker(&maker.lock);
        try {
            maker.connect();
            maker.ask([&] { isThere ? maker.dropUnused(name) : maker.makeWorkTable(name, columns); });
            if (isThere)
                continue;
            d->noteWorkTable(name, true);
            return true;
        } catch (const DatabaseError& error) {
            // Somebody uses it, or another program makes it, or any other table, at the same time.
            const bool comesAfterwards = error.kind() == Kind::Conflict && !patience.hasExpired();
            isOnlyOne = !maker.isConnected();
            maker.forgetTables();
            if (isLast && !comesAfterwards)
                throw;
            QThread::msleep(50);
        }
    }
}

QSet<QString> TFIBXConnection::columnsOf(const QString& table)
{
    const QMutexLocker guard(&d->lock);
    if (const auto known = d->columns.constFind(table); known != d->columns.cend())
        return *known;
    QSet<QString> columns;
    for (TRecordSet fields = select(
             "SELECT TRIM(RDB$FIELD_NAME) FROM RDB$RELATION_FIELDS WHERE RDB$RELATION_NAME = ?", {table});
         !fields.Eof(); fields.MoveNext())
        columns << fields.FieldAsString(0).toUpper();
    if (!columns.isEmpty())
        d->columns.insert(table, columns);
    return columns;
}

std::unique_ptr<ResultModel> TFIBXConnection::OpenDataSource(const QString& sql, const SqlValues& values)
{
    {
        const QMutexLocker guard(&d->lock);
        d->requireOpen();
    }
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

std::unique_ptr<TFIBXConnection> TFIBXConnection::another(Access access) const
{
    auto other =
        std::make_unique<TFIBXConnection>(d->libraryFolder, d->databaseName, d->userName, d->password);
    other->d->isSnapshot = access == Access::Snapshot;
    return other;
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

void TFIBXConnection::giveUp()
{
    d->isUnwanted = !d->place.isLocal();
}

const QString& TFIBXConnection::DatabaseName() const
{
    return d->databaseName;
}

Transaction::Transaction(TFIBXConnection& connection, const QString& ownTable) : m_connection(*connection.d)
{
    m_connection.lock.lock();
    try {
        m_startedSaving = !m_connection.isSaving();
        m_savepoint = QString("SCOPE%1").arg(m_connection.scopes + 1);
        m_connection.answerConnected([&] {
            return m_connection.save(
                false,
                [this] {
                    m_connection.runDirectly("SAVEPOINT " + m_savepoint);
                    return ++m_connection.scopes;
                },
                ownTable);
        });
    } catch (...) {
        m_connection.lock.unlock();
        throw;
    }
}

Transaction::~Transaction()
{
    if (m_open) {
        try {
            m_connection.ask(
                [this] { m_startedSaving ? m_connection.giveUpSaving() : m_connection.rollback(); });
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
    m_connection.ask([this] {
        m_connection.runDirectly("RELEASE SAVEPOINT " + m_savepoint);
        --m_connection.scopes;
        m_open = false;
        m_connection.commit();
    });
}

QString TimeOfDayText(const QString& text)
{
    const bool isNow = text.compare("now", Qt::CaseInsensitive) == 0;
    const QDateTime time = isNow ? QDateTime::currentDateTime() : Value(text).toDateTime();
    return time.toString("hh:mm:ss");
}
