#pragma once

#include "core/database/connection.h"
#include "core/groups/domains.h"
#include "screener/model/statement/screener_sql.h"

#include <QThread>

#include <atomic>
#include <functional>

// Reads for a run, on a thread and with a snapshot of its own. Answers come back on the thread of the run,
// none after the reader is gone.
class ScreenerReader
{
public:
    // The suffix is that of the table of companies.
    ScreenerReader(TFIBXConnection& database, const ScreenerDefinition& screen, const QString& user,
                   QObject& run, const QString& suffix = {});
    ~ScreenerReader(); // ends what is running

    // The work is done on the reader's thread; what fails there comes back as words.
    void read(std::function<void()> work, std::function<void()> done,
              std::function<void(const QString& message)> failed);

    void cancel(); // the work that is running

    // All that follows is for the work.
    void prepare(const ScreenerSqlOptions& options, const QString& editedSql);
    TRecordSet rowsOf(int group);
    QList<PriceFigures> pricesOf(const QStringList& companies);

    // What prepare() found.
    ScreenerQuery query;
    QList<DomainItem> groups; // of an aggregate run
    QString sql;              // with the factors of the currency; for groups that of any of them
    // The same to be kept for later, with marks for what changes: those factors, the month of the latest
    // rates, the table of companies. Empty when somebody wrote the statement for the rates of today.
    QString keptSql;
    int selected = 0; // companies or groups that the run looks at
    bool hasRates = true;

private:
    void findGroups();
    QString makeTable(const QStringList& companies);

    const ScreenerDefinition m_screen;
    const QString m_user;
    const QString m_suffix;
    QObject& m_run;
    std::unique_ptr<TFIBXConnection> m_work;     // for the table of companies; connects when it is needed
    std::unique_ptr<TFIBXConnection> m_snapshot; // for everything that screens and people write
    QThread m_thread;
    QObject* m_worker; // lives there
    std::atomic_bool m_isEnding = false;
};
