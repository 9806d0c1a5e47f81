#include "core/figures/figure_tables.h"

#include "core/database/connection.h"

namespace {

QStringList nameOf(const LayoutRow& row)
{
    return {row.table, row.linkTable, row.linkField, row.linkShown};
}

bool hasColumns(TFIBXConnection& database, const QString& table, const QStringList& columns)
{
    TRecordSet known =
        database.select("SELECT TRIM(RDB$FIELD_NAME) FROM RDB$RELATION_FIELDS WHERE RDB$RELATION_NAME = ?",
                        {table.toUpper()});
    QStringList names{QString()};
    for (; !known.Eof(); known.MoveNext())
        names << known.FieldAsString(0);
    return std::all_of(columns.begin(), columns.end(),
                       [&names](const QString& column) { return names.contains(column.toUpper()); });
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

TRecordSet linkedRecords(TFIBXConnection& database, const QString& table, const QString& field,
                         const LayoutRow& row, const QString& condition, const SqlValues& values)
{
    if (!hasColumns(database, row.linkTable, {"CO_CODE", row.linkField, row.linkShown}))
        throw DatabaseError(DatabaseError::Kind::Usage,
                            "There is no " + row.linkTable + " with " + row.linkField);
    const QString shown = row.linkShown.isEmpty() ? QString() : ", L." + sqlName(row.linkShown.toUpper());
    return database.select("SELECT D.*" + shown + " FROM " + table + " D JOIN " +
                               sqlName(row.linkTable.toUpper()) + " L ON L.CO_CODE = D.CO_CODE AND L." +
                               sqlName(row.linkField.toUpper()) + " = D." + sqlName(field.toUpper()) +
                               " WHERE " + condition,
                           values);
}
