#pragma once

#include "core/database/record_set.h"
#include "core/figures/layout_row.h"
#include "core/figures/number.h"
#include "core/figures/periods.h"

#include <map>

class TFIBXConnection;

// Which segments: of a table with a record for each period, such as SEGMENTRESULT, CONSEG or FINSEGCA.
struct SegmentTable
{
    QString name;
    int kind = 1;         // by product 1, by place 2, mixed 3
    QString results = {}; // RTYPE, where the table has results of several lengths: "Q", "H", "9", "F"
};

// The kinds that a company has there, in their order.
QList<int> segmentKinds(TFIBXConnection& database, int company, const QString& table,
                        const QString& results = {});

// The columns in which a record has one segment.
struct SegmentPlace
{
    QString name;
    QString figure;
};

// What is told for each segment, and all the places where it may stand.
using SegmentItem = QList<SegmentPlace>;
// "STOSEG" and "STO": the names in STOSEG1 to STOSEG10, their figures in STO1 to STO10.
SegmentItem segmentItem(const QString& names, const QString& figures);

// What one company has published about its segments. Each is found by its name, since segments come and go
// and change places from one period to the next. Periods are written YYYYMM.
class SegmentFigures
{
public:
    SegmentFigures(TFIBXConnection& database, int company, const SegmentTable& table);

    const QList<BookPeriod>& periods() const { return m_periods; } // newest first
    bool has(int period) const;

    // Those of the first of these periods in its order, then those that only the others have.
    QStringList names(const SegmentItem& item, const QList<int>& periods);
    // A row for each of them, otherwise like the one given.
    QList<LayoutRow> rows(const SegmentItem& item, const QList<int>& periods, LayoutRow like);
    Number figure(const SegmentItem& item, const QString& segment, int period);
    Number total(const SegmentItem& item, int period); // of all segments
    // Of the company as a whole: "ISR".
    Number figure(const QString& column, int period);

private:
    struct Segment
    {
        QString name;
        Number figure;
    };

    bool moveTo(int period);
    const QList<Segment>& segments(const SegmentItem& item, int period);

    TRecordSet m_records;
    std::map<std::pair<QString, int>, QList<Segment>> m_segments; // by the first place and the period
    QList<BookPeriod> m_periods;
};
