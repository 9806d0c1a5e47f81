#pragma once

#include "core/groups/domains.h"
#include "screener/model/run/background_reader.h"
#include "screener/model/statement/screener_sql.h"

// Reads for a run.
class ScreenerReader
{
public:
    // The suffix is that of the table of companies.
    ScreenerReader(TFIBXConnection& database, const ScreenerDefinition& screen, const QString& user,
                   QObject& run, const QString& suffix = {});

    void read(std::function<void()> work, std::function<void()> done,
              std::function<void(const QString& message)> failed)
    {
        m_reader.read(std::move(work), std::move(done), std::move(failed));
    }
    void cancel() { m_reader.cancel(); }

    // All that follows is for the work.
    void prepare(const ScreenerSqlOptions& options, const QString& editedSql);
    TRecordSet rowsOf(int group, int most = 0); // 0: all of them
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

    const ScreenerDefinition m_screen;
    const QString m_user;
    const QString m_suffix;
    BackgroundReader m_reader; // the first to go: its work uses the others
};

// Statements may be edited, so they may give other fields than the screen, in any order.

int indexOf(const QList<ScreenerQuery::Field>& fields, const QString& name); // -1: none

// What the fields of a result are on a sheet. Those that the screen lacks have names of their own, each
// another one.
QList<ScreenerQuery::Field> resultFields(const TRecordSet& rows, const QList<ScreenerQuery::Field>& wanted);
// The columns for them: those of the screen that have figures, then the others.
QList<ScreenerQuery::Field> columnsFor(const QList<ScreenerQuery::Field>& given,
                                       const QList<ScreenerQuery::Field>& wanted);
