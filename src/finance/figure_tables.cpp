#include "finance/figure_tables.h"

namespace {

QStringList nameOf(const LayoutRow& row)
{
    return {row.table, row.linkTable, row.linkField, row.linkShown};
}

} // namespace

const FieldReader* FigureTables::record(const LayoutRow& row, const SqlValues& key)
{
    const QStringList name = nameOf(row);
    auto found = m_tables.find(name);
    if (found == m_tables.end()) {
        found =
            m_tables.emplace(name, TRecordSet()).first; // also when reading fails: not again for each figure
        found->second = m_read(row);
    }
    TRecordSet& records = found->second;
    return records.RecordCount() > 0 && records.MoveTo(key) ? &records : nullptr;
}

void FigureTables::add(const TRecordSet& records, const LayoutRow& like)
{
    m_tables.insert_or_assign(nameOf(like), records);
}
