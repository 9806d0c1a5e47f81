#pragma once

#include "core/figures/segment_figures.h"
#include "reports/statement/statement_column.h"

struct StatementGrid;

struct SegmentCaptions
{
    QString title;
    QString sales;
    QString profit;
    QString capital;
    QString margin;  // profit to sales, per cent
    QString returns; // profit to capital
};
inline const SegmentCaptions RevenuesAndEbit{"SEGMENT RESULTS",  "Revenues", "EBIT",
                                             "Capital Employed", "EBITM",    "ROCE(%)"};

// The segments of a company by product, below an analysis of its results: what they have sold, earned and
// employed, each with a total, and what follows from that.
class SegmentBlocks
{
public:
    SegmentBlocks(int company, const SegmentCaptions& captions, const QString& table = "SEGMENTRESULT");

    // Of all segments that there were in some quarters and years. None without segments.
    QList<LayoutRow> rows(const QList<BookPeriod>& periods);
    // Of these periods together, the latest one first. Nothing when one of them was not published.
    Number figure(const LayoutRow& row, const QList<BookPeriod>& periods);
    Number total(LayoutRow row, const QList<BookPeriod>& periods); // of the block

private:
    struct Block
    {
        QString caption;
        QString item;      // "STO", of the columns STOSEG1, STO1, STOSEG2, ...
        QString base = {}; // of which the figures are per cent; empty: none

        QString field() const { return base.isEmpty() ? item : item + "/" + base; }
    };

    SegmentFigures& segmentsOf(const BookPeriod& period);
    Number sum(const QString& item, const LayoutRow& row, const QList<BookPeriod>& periods);

    int m_company;
    QString m_table;
    QString m_title;
    QList<Block> m_blocks;
    std::optional<SegmentFigures> m_quarters; // read when they are first needed, as are years
    std::optional<SegmentFigures> m_years;
};

// Below the other rows, in the same columns. Each adds up the figures of some periods.
using PeriodsInColumn = std::function<QList<BookPeriod>(const StatementColumn& column)>;
void addSegments(StatementGrid& analysis, const std::shared_ptr<SegmentBlocks>& segments,
                 const PeriodsInColumn& periodsIn);
