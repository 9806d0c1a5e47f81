#include "core/figures/segment_years.h"

namespace {

QString layoutTable(const char* name, Accounts accounts)
{
    return accounts == Accounts::Consolidated ? "CON_" + QString(name) : name;
}

} // namespace

QString SegmentYears::table(Accounts accounts)
{
    return accounts == Accounts::Consolidated ? "CONSEG" : "FINSEG";
}

SegmentYears::SegmentYears(TFIBXConnection& database, int company, int kind, Accounts accounts)
    : m_figures(database, company, {table(accounts), kind}),
      m_assets(database, company, {table(accounts) + "CA", kind}),
      m_rows(readLayout(database, layoutTable("SEGMENT_DISP_FMT", accounts), {})),
      m_subItems(readLayout(database, layoutTable("SEGMENT_SUB_DISP_FMT", accounts), {.shown = {}}))
{
    for (LayoutRow& row : m_rows) {
        if (row.field == "-")
            row.field.clear(); // a caption alone
    }
}

SegmentItem SegmentYears::itemOf(const QString& parentField) const
{
    SegmentItem item;
    for (const LayoutRow& place : m_subItems) {
        if (place.isSegment && place.parentField.compare(parentField, Qt::CaseInsensitive) == 0)
            item << SegmentPlace{place.caption, place.field};
    }
    return item;
}

QList<LayoutRow> SegmentYears::subItems(const LayoutRow& parent, const QList<int>& years)
{
    QList<LayoutRow> segments, others;
    for (const LayoutRow& item : std::as_const(m_subItems)) {
        if (item.parentField.compare(parent.field, Qt::CaseInsensitive) != 0)
            continue;
        if (!item.isSegment)
            others << item;
        else if (segments.isEmpty())
            segments = tableOf(item).rows(itemOf(parent.field), years, item);
    }
    return segments + others;
}

Number SegmentYears::figure(const LayoutRow& row, int year)
{
    SegmentFigures& table = tableOf(row);
    return 0 + (row.isSegment ? table.figure(itemOf(row.parentField), row.caption, year)
                              : table.figure(row.field, year));
}
