#pragma once

#include "core/figures/company_figures.h"
#include "core/figures/segment_figures.h"

// One kind of segments of a company, year by year, in the rows of their layout.
class SegmentYears
{
public:
    SegmentYears(TFIBXConnection& database, int company, int kind = 1,
                 Accounts accounts = Accounts::Standalone);

    static QString table(Accounts accounts); // FINSEG or its twin

    QList<BookPeriod> latest(int count) const { return m_figures.periods().mid(0, count); }

    const QList<LayoutRow>& rows() const { return m_rows; }
    // The segments of all these years; rows of the layout that stand for none follow as they are.
    QList<LayoutRow> subItems(const LayoutRow& parent, const QList<int>& years);

    // An empty field counts 0. Nothing without a record, and for a segment that the year doesn't have.
    Number figure(const LayoutRow& row, int year);

private:
    SegmentFigures& tableOf(const LayoutRow& row) { return row.table.endsWith("CA") ? m_assets : m_figures; }
    SegmentItem itemOf(const QString& parentField) const;

    SegmentFigures m_figures;
    SegmentFigures m_assets; // and what else has to do with capital
    QList<LayoutRow> m_rows;
    QList<LayoutRow> m_subItems;
};
