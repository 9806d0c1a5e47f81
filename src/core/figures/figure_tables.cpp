#include "core/figures/figure_tables.h"

#include "core/database/connection.h"

namespace {

QStringList nameOf(const LayoutRow& row)
{
    return {row.table, row.linkTable, row.linkField, row.linkShown};
}

bool hasColumns(TFIBXConnection& database, const QString& table, const QStringList& columns)
{
    const TRecordSet known = database.select("SELECT FIRST 0 * FROM " + sqlName(table.toUpper()));
    return std::all_of(columns.begin(), columns.end(), [&known](const QString& column) {
        return column.isEmpty() || known.HasField(column);
    });
}

} // namespace

FigureTables::Table& FigureTables::table(const LayoutRow& row)
{
    const QStringList name = nameOf(row);
    auto found = m_tables.find(name);
    if (found == m_tables.end()) {
        found = m_tables.emplace(name, Table()).first;
        try {
            found->second.records = m_read(row);
        } catch (const DatabaseError&) {
            found->second.refused = std::current_exception();
        }
    }
    if (found->second.refused)
        std::rethrow_exception(found->second.refused);
    return found->second;
}

const FieldReader* FigureTables::record(const LayoutRow& row, const SqlValues& key)
{
    TRecordSet& records = table(row).records;
    return records.RecordCount() > 0 && records.MoveTo(key) ? &records : nullptr;
}

void FigureTables::add(const TRecordSet& records, const LayoutRow& like)
{
    m_tables.insert_or_assign(nameOf(like), Table{records, nullptr});
}

QString figureColumns(TFIBXConnection& database, const QString& table)
{
    const TRecordSet known = database.select("SELECT FIRST 0 * FROM " + sqlName(table));
    QStringList columns;
    for (int i = 0; i < known.FieldCount(); ++i) {
        if (known.FieldType(i) != ftMemo && known.FieldType(i) != ftBlob)
            columns << "D." + sqlName(known.FieldName(i));
    }
    return columns.join(", ");
}

TRecordSet linkedRecords(TFIBXConnection& database, const QString& table, const QString& field,
                         const LayoutRow& row, const QString& condition, const SqlValues& values)
{
    if (!hasColumns(database, row.linkTable, {"CO_CODE", row.linkField, row.linkShown}))
        throw DatabaseError(DatabaseError::Kind::Usage,
                            "There is no " + row.linkTable + " with " + row.linkField);
    const QString shown = row.linkShown.isEmpty() ? QString() : ", L." + sqlName(row.linkShown.toUpper());
    return database.select("SELECT " + figureColumns(database, table) + shown + " FROM " + table +
                               " D JOIN " + sqlName(row.linkTable.toUpper()) +
                               " L ON L.CO_CODE = D.CO_CODE AND L." + sqlName(row.linkField.toUpper()) +
                               " = D." + sqlName(field.toUpper()) + " WHERE " + condition,
                           values);
}
