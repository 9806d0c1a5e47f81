#include "screener/model/fields/field_catalogue.h"

ScreenerCatalogue::ScreenerCatalogue(TFIBXConnection& database) : m_database(database)
{
    for (TRecordSet rows = database.select("SELECT TABLE_NAME, TABLE_PREFIX, YRCTABLENAME, INTTYPE "
                                           "FROM TABLEPREFIX");
         !rows.Eof(); rows.MoveNext())
        m_tables << Table{
            rows.FieldAsString(0).trimmed().toUpper(), rows.FieldAsString(1).trimmed().toUpper(),
            rows.FieldAsString(2).trimmed().toUpper(), rows.FieldAsString(3).trimmed().toUpper()};
    for (TRecordSet rows = database.select("SELECT TABLENAME, YRCLATEST FROM YRCTABLELIST"); !rows.Eof();
         rows.MoveNext())
        m_latestColumns.insert(rows.FieldAsString(0).trimmed().toUpper(), rows.FieldAsString(1).trimmed());
    for (TRecordSet rows = database.select("SELECT MARKNAME, MARKCODE FROM MARK"); !rows.Eof();
         rows.MoveNext())
        m_marks.insert(rows.FieldAsString(0).trimmed().toUpper(), int(rows.FieldAsInteger(1)));
}

const ScreenerCatalogue::Table* ScreenerCatalogue::findTable(const QString& tableOrAlias) const
{
    const QString name = tableOrAlias.trimmed().toUpper();
    const bool hasPrefix = name.indexOf('_') == 2;
    const auto found = std::ranges::find_if(m_tables, [&](const Table& table) {
        return hasPrefix ? table.prefix == name.left(2) : table.name == name;
    });
    return found == m_tables.end() ? nullptr : &*found;
}

QString ScreenerCatalogue::GetYrcTableName(const QString& tableOrAlias) const
{
    const Table* table = findTable(tableOrAlias);
    return table ? table->yrcTable : QString();
}

QString ScreenerCatalogue::intervalType(const QString& yrcTable) const
{
    const auto found = std::ranges::find(m_tables, yrcTable.toUpper(), &Table::yrcTable);
    return found == m_tables.end() || yrcTable.isEmpty() ? QString() : found->intervalType;
}

QString ScreenerCatalogue::GetPeriodColumn(const QString& yrcTable) const
{
    return intervalType(yrcTable) == "F" ? "\"YEAR\"" : "YRC";
}

QString ScreenerCatalogue::GetYrcLatest(const QString& table) const
{
    return m_latestColumns.value(table.trimmed().toUpper());
}

QString ScreenerCatalogue::periodColumn(const QString& table) const
{
    return GetYrcLatest(table).section('_', 0, 0);
}

int ScreenerCatalogue::markCode(const QString& markName) const
{
    return m_marks.value(markName.trimmed().toUpper());
}

QString ScreenerCatalogue::tableOfAlias(const QString& alias) const
{
    const QString name = alias.trimmed().toUpper();
    if (name.startsWith('T')) {
        if (const Table* table = findTable(name.mid(1)); table && table->name == name.mid(1))
            return table->name;
    }
    const Table* table = findTable(name);
    return table ? table->name : QString();
}

QString ScreenerCatalogue::prefixOf(const QString& name) const
{
    const auto found = std::ranges::find(m_tables, name.trimmed().toUpper(), &Table::name);
    return found == m_tables.end() ? QString() : found->prefix;
}

bool ScreenerCatalogue::hasColumn(const QString& table, const QString& column) const
{
    return m_database.columnsOf(table.trimmed().toUpper())
        .contains(QString(column).remove('"').trimmed().toUpper());
}

QString ShiftPeriodCode(const QString& period, const QString& intervalType, int steps)
{
    const int code = period.toInt();
    if (intervalType == "F")
        return QString::number(period.size() == 4 ? code - steps : code - 100 * steps);
    const int months = code / 100 * 12 + code % 100 - 1 - steps * (intervalType == "H" ? 6 : 3);
    return QString::number(months / 12 * 100 + months % 12 + 1);
}
