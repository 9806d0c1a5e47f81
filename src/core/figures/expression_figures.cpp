#include "core/figures/expression_figures.h"

#include "core/database/connection.h"

#include <QRegularExpression>

namespace {

// Other tables may have a column of the same name.
QString addExpression(SelectStatement& select, const QString& expression)
{
    static const QRegularExpression name("^\\w+$");
    if (name.match(expression).hasMatch()) {
        try {
            return select.addFromData("D." + expression);
        } catch (const DatabaseError&) {
        }
    }
    return select.addFromData(expression);
}

std::optional<double> numberIn(const TRecordSet& records, const QString& alias)
{
    const Value value = records.FieldByNameAsVariant(alias);
    if (value.type() != Value::Type::Text)
        return value.isNull() ? std::nullopt : std::optional(value.toDouble());
    bool isNumber = false;
    const double number = value.toString().trimmed().toDouble(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

} // namespace

ExpressionFigures::ExpressionFigures(TFIBXConnection& database, Frame frame, const QStringList& keys,
                                     const QStringList& expressions)
    : m_database(database), m_frame(std::move(frame)), m_keys(keys)
{
    if (read(expressions) || expressions.size() == 1)
        return;
    for (const QString& expression : expressions)
        read({expression});
}

SelectStatement ExpressionFigures::statement() const
{
    SelectStatement select = m_frame();
    for (const QString& key : m_keys)
        select.add("D." + sqlName(key), key);
    return select;
}

bool ExpressionFigures::read(const QStringList& expressions)
{
    SelectStatement select = statement();
    const auto records = std::make_shared<TRecordSet>();
    for (const QString& expression : expressions) {
        Column& column = m_columns[expression];
        try {
            column = {records, addExpression(select, expression)};
        } catch (const DatabaseError&) {
            column = {.fault = std::current_exception()};
        }
    }
    try {
        *records = m_database.select(select.sql(), select.values());
        return true;
    } catch (const DatabaseError&) {
        for (const QString& expression : expressions)
            m_columns[expression].records.reset();
        return false;
    }
}

std::optional<double> ExpressionFigures::value(const QString& expression, const SqlValues& key)
{
    const Column column = m_columns.value(expression);
    if (column.fault)
        std::rethrow_exception(column.fault);
    if (column.records)
        return column.records->RecordCount() > 0 && column.records->MoveTo(key)
                   ? numberIn(*column.records, column.alias)
                   : std::nullopt;

    SelectStatement select = statement();
    const QString alias = addExpression(select, expression);
    for (const SqlValues::Named& part : key.named())
        select.where("D." + sqlName(part.name) + " = ?", {part.value});
    const TRecordSet records = m_database.select(select.sql(), select.values());
    return records.RecordCount() > 0 ? numberIn(records, alias) : std::nullopt;
}
