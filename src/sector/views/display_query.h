#pragma once

#include "core/database/select_statement.h"
#include "sector/views/display_periods.h"

#include <QVariantMap>

// A row of a view with what its records say.
struct DisplayRow
{
    QString name = {};      // the first text that it shows
    QDate period = {};      // of its first record
    QVariantMap codes = {}; // by column: what the next level asks for
    // By field; figures by period too.
    QMap<std::pair<int, QDate>, Value> values = {};

    Value value(int field, const QDate& period = {}) const { return values.value({field, period}); }
};

// The records of a view, put together by row and period.
struct DisplayRecords
{
    QList<DateRange> times;
    QList<DisplayRow> rows;
    QList<QDate> periods;       // newest first; in a view of years their first days
    QHash<int, Value> headings; // by field: those above the rows

    bool isEmpty() const { return rows.isEmpty(); }
};

// Reads what a view shows, or other times of it.
class DisplayQuery
{
public:
    DisplayQuery(const SectorView& view, const DisplayFormat& format);

    DateRange allTimes(); // from the first record to the last one
    DisplayRecords read();
    DisplayRecords read(const QList<DateRange>& times) const;

private:
    const SectorView& m_view;
    const DisplayFormat& m_format;
    TimeColumn m_time;
    SelectStatement m_base; // tables, and what was chosen
    std::optional<DateRange> m_all;
};
