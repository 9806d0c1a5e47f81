#pragma once

#include "platform/windows/busy_scope.h"
#include "screener/model/run/background_reader.h"
#include "screener/model/saved/screener_sheet.h"
#include "screener/statistics/statistics_choice.h"

class SelectStatement;

// What the database needs to know about an output to sum it up by house or industry.
struct GroupedOutput
{
    ScreenerSheet sheet;
    QString user;
    bool currentRate = false;

    QStringList companies() const;
    // Filling the table costs more than the rest. Where a screen looked at every company, and all that it has
    // found are still there, its statement finds the same ones.
    bool needsTable() const;
    // Its rows as a SELECT over a table with its companies, if it needs one.
    QString rows(TFIBXConnection& database, const QString& companyTable) const;
};

// A row for each house or industry: code, name, and the statistics of the choice, where the sheet's statement
// has the field. rows and companyTable as above.
SelectStatement groupStatement(TFIBXConnection& database, const QString& rows, const QString& companyTable,
                               StatisticsGroup group, const StatisticsChoice& choice);

// Reads the statistics of houses and then those of industries, as far as they are asked for. It belongs to
// the page that shows them and ends with it.
class GroupStatistics : public QObject
{
    Q_OBJECT

public:
    GroupStatistics(TFIBXConnection& database, const GroupedOutput& output, const StatisticsChoice& choice,
                    QObject* page);

signals:
    void found(StatisticsGroup group, const TRecordSet& records);
    void finished();
    void failed(const QString& message); // the database's own words

private:
    void read(QList<StatisticsGroup> groups);

    const GroupedOutput m_output;
    const StatisticsChoice m_choice;
    QString m_rows;
    QString m_companyTable;
    std::optional<BusyScope> m_busy;
    BackgroundReader m_reader; // the first to go: its work uses the others
};
