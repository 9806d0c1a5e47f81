#include "templates/custom_screens/layout_figures.h"

#include "core/database/connection.h"
#include "core/database/sql_text.h"
#include "core/figures/expression_figures.h"
#include "core/session/session.h"

#include <QLoggingCategory>
#include <QRegularExpression>

#include <set>

namespace {

QRegularExpression namedIn(const QString& table)
{
    return QRegularExpression("\\b" + QRegularExpression::escape(table) + "\\.",
                              QRegularExpression::CaseInsensitiveOption);
}

QStringList ownTables(const LayoutRow& row)
{
    QStringList tables;
    for (const QString& table : row.table.split(',', Qt::SkipEmptyParts))
        tables << table.trimmed();
    return tables;
}

// Those that a row names as its own, and others of the screen that its expression needs besides.
QStringList tablesOf(const LayoutRow& row, const QStringList& all)
{
    QStringList tables = ownTables(row);
    for (const QString& table : all) {
        if (!tables.contains(table) && row.field.contains(namedIn(table)))
            tables << table;
    }
    return tables;
}

SelectStatement statementOver(const QStringList& tables, const FigureScope& scope)
{
    const QString period = sqlName(scope.period);
    const auto hasAccounts = [](const QString& table) {
        return g_Connection->columnsOf(table).contains("YRC");
    };
    SelectStatement select(*g_Connection);
    select.from(tables.first(), "D");
    for (const QString& table : tables.mid(1)) {
        const bool areBoth = hasAccounts(tables.first()) && hasAccounts(table);
        select.join(table, table,
                    QString("%1.CO_CODE = D.CO_CODE AND %1.%2 = D.%2").arg(table, areBoth ? "YRC" : period));
    }
    scope.limit(select);
    // Who moves the end of his year has two accounts in one: the later ones stand for it.
    if (scope.period != "YRC" && hasAccounts(tables.first()))
        select.where(QString("NOT EXISTS (SELECT 1 FROM %1 L WHERE L.CO_CODE = D.CO_CODE AND L.%2 = D.%2 AND "
                             "L.YRC > D.YRC)")
                         .arg(tables.first(), period));
    if (scope.addsUp)
        select.groupBy("D." + period);
    return select;
}

QString expressionOf(const LayoutRow& row, const QStringList& tables)
{
    return row.field.compare("NOC", Qt::CaseInsensitive) == 0
               ? QString("COUNT(D.CO_CODE)")
               : QString(row.field).replace(namedIn(tables.first()), "D.");
}

} // namespace

LayoutFigures::LayoutFigures(const QList<LayoutRow>& rows, const FigureScope& scope, int count)
{
    QStringList all;
    for (const LayoutRow& row : rows)
        all << ownTables(row);
    all.removeDuplicates();
    QMap<QStringList, QList<LayoutRow>> parts;
    for (const LayoutRow& row : rows) {
        if (const QStringList tables = tablesOf(row, all); !row.field.isEmpty() && !tables.isEmpty())
            parts[tables] << row;
    }

    std::set<int, std::greater<>> periods;
    for (const QStringList& tables : parts.keys()) {
        SelectStatement select = statementOver(tables, scope);
        select.add("D." + sqlName(scope.period), "PERIOD");
        select.distinct();
        select.orderBy("1", true);
        select.first(count);
        for (TRecordSet found = g_Connection->select(select.sql(), select.values()); !found.Eof();
             found.MoveNext())
            periods.insert(found.FieldAsInteger(0));
    }
    m_periods = QList<int>(periods.begin(), periods.end()).mid(0, count);

    for (auto part = parts.cbegin(); part != parts.cend(); ++part) {
        const QStringList& tables = part.key();
        QStringList expressions;
        for (const LayoutRow& row : *part)
            expressions << expressionOf(row, tables);
        ExpressionFigures figures(
            *g_Connection, [&] { return statementOver(tables, scope); }, {scope.period}, expressions);
        for (int i = 0; i < part->size(); ++i) {
            try {
                for (const int period : std::as_const(m_periods)) {
                    if (const auto value = figures.value(expressions.at(i), {{scope.period, period}}))
                        m_values.insert({part->at(i).rowNo, period}, *value);
                }
            } catch (const DatabaseError& error) {
                qWarning().noquote() << "No figures for" << part->at(i).caption << "-" << error.message();
            }
        }
    }
}

std::optional<double> LayoutFigures::value(const LayoutRow& row, int period) const
{
    const auto found = m_values.constFind({row.rowNo, period});
    return found == m_values.cend() ? std::nullopt : std::optional(*found);
}
