/*
 * Sums up the rows of a screen in the database, by house or by industry. GroupedOutput turns an
 * output back into a SELECT for its rows, groupStatement wraps that as R, joins it to MASTER and
 * adds an aggregate for each wanted statistic, and GroupStatistics runs one such statement per
 * group. The groups are read in turn: the result of one starts the next, so the company table and
 * the row statement made for the first serve the second as well.
 */
#include "screener/statistics/group_statistics.h"

#include "core/database/select_statement.h"
#include "screener/model/fields/field_catalogue.h"
#include "screener/model/run/company_table.h"
#include "screener/model/run/screener_reader.h"
#include "screener/model/statement/screener_money.h"
#include "screener/model/statement/screener_sql.h"
#include "screener/model/statement/screener_twins.h"
#include "screener/statistics/page/statistics_source.h"

namespace {

const QString TableSuffix = "STAT";

QString functionOf(StatisticsFunction function)
{
    // The value of the enum is the index here, so the names have to stand in its order.
    constexpr const char* functions[] = {"SUM", "AVG", "MAX", "MIN", "COUNT", ""};
    return functions[int(function)];
}

// As it is shown, so that criteria compare what people read.
QString figureOf(const StatisticsField& field, StatisticsFunction function, bool hasMarks)
{
    // NULL keeps the column in place, so that S1, S2 and so on still match the rows of the choice.
    if (field.name.isEmpty() || !field.allows(function))
        return "NULL";
    QString figure = "R." + sqlName(field.name);
    if (field.kind != StatisticsField::Kind::Number || function == StatisticsFunction::Count)
        return functionOf(function) + "(" + figure + ")";
    // Text with the mark in it can't be cast to a number, so the mark is cut out first.
    if (hasMarks)
        figure = "REPLACE(" + figure + "," + sqlLiteral(QString(StandAloneMark)) + ",'')";
    return QString("CAST(%1(CAST(%2 AS DOUBLE PRECISION)) AS DECIMAL(16,4))")
        .arg(functionOf(function), figure);
}

} // namespace

QStringList GroupedOutput::companies() const
{
    QSet<QString> codes;
    for (int row = 1; row < sheet.grid.rowCount(); ++row)
        codes << sheet.grid.text(codeColumn, row).trimmed();
    return codes.values();
}

bool GroupedOutput::needsTable() const
{
    // With 120 companies found and the rows of one deleted, 119 are left, and the old statement
    // would bring the deleted one back.
    return sheet.sql.isEmpty() || sheet.screen.hasChosenCompanies() || companies().size() != sheet.found;
}

// The statement that ran may have been edited. What was opened from a document has one kept for later; older
// documents have none.
QString GroupedOutput::rows(TFIBXConnection& database, const QString& companyTable) const
{
    if (!sheet.sql.isEmpty()) {
        // The text goes into brackets as a subquery, where a closing semicolon would be a syntax
        // error.
        const QString sql = sheet.sql.endsWith(';') ? sheet.sql.chopped(1) : sheet.sql;
        return companyTable.isEmpty()
                   ? sql
                   : QString(sql).replace(companyTableName(user), companyTable, Qt::CaseInsensitive);
    }
    if (!sheet.query.sql.isEmpty())
        return statementOfToday(database, sheet.screen, sheet.query.sql, companyTable);
    ScreenerDefinition screen = sheet.screen;
    screen.domain = {{}}; // those of the table
    screen.companyOrder = CompanyOrder::None;
    const ScreenerQuery query = GenerateScreenerSql(
        screen, ScreenerCatalogue(database), {.companyTable = companyTable, .currentRate = currentRate});
    return TScreenerCurrConv(database, screen.currencyCode, screen.valuesIn).withFactors(query.sql);
}

SelectStatement groupStatement(TFIBXConnection& database, const QString& rows, const QString& companyTable,
                               StatisticsGroup group, const StatisticsChoice& choice)
{
    const bool isHouse = group == StatisticsGroup::House;
    const QString code = isHouse ? "M.HSE_CODE" : "M.OIND_CODE";
    // The statement groups by code alone, so the house name needs an aggregate to be allowed in
    // the list.
    const QString name =
        isHouse ? "MAX(M.HSE_S_NAME)" : "(SELECT I.OLDLNAME FROM INDUSTRY I WHERE I.OLD_CODE = M.OIND_CODE)";
    SelectStatement select(database);
    select.fromSelect("(" + rows + ")", "R");
    select.join("MASTER", "M", "M.CO_CODE = R.\"1\"");
    // The join keeps out companies that aren't in the table, even if the statement for the rows
    // doesn't refer to it.
    if (!companyTable.isEmpty())
        select.join(companyTable, "C", "C.CO_CODE = M.CO_CODE");
    select.add(code, "CODE");
    select.add(name, "NAME");
    const QList<StatisticsRow> wanted = choice.rowsOf(group);
    for (int i = 0; i < wanted.size(); ++i) {
        const StatisticsField& field = choice.fields[wanted[i].field];
        const QString figure = figureOf(field, wanted[i].function, rows.contains(StandAloneMark));
        select.add(figure, "S" + QString::number(i + 1));
        // A group whose figure is NULL drops out here, as a comparison with NULL isn't true.
        if (const StatisticsCriterion criterion = choice.criterionOf(wanted[i]); criterion.number)
            select.having(figure + " " + criterion.comparison + " ?", {*criterion.number});
    }
    select.groupBy(code);
    select.orderBy("\"NAME\" NULLS LAST");
    return select;
}

GroupStatistics::GroupStatistics(TFIBXConnection& database, const GroupedOutput& output,
                                 const StatisticsChoice& choice, QObject* page)
    : QObject(page), m_output(output), m_choice(choice), m_busy(std::in_place), m_reader(database, *this)
{
    QList<StatisticsGroup> groups;
    for (const StatisticsGroup group : {StatisticsGroup::House, StatisticsGroup::Industry}) {
        if (!choice.rowsOf(group).isEmpty())
            groups << group;
    }
    read(groups);
}

void GroupStatistics::read(QList<StatisticsGroup> groups)
{
    // The end of the chain, reached when the last group has been reported.
    if (groups.isEmpty()) {
        m_busy.reset();
        emit finished();
        return;
    }
    const StatisticsGroup group = groups.takeFirst();
    // Shared, since the first function fills the records and the second, run after it, passes them
    // on.
    auto records = std::make_shared<TRecordSet>();
    m_reader.read(
        [=, this] {
            TFIBXConnection& database = m_reader.snapshot();
            if (m_rows.isEmpty()) {
                if (m_output.needsTable())
                    m_companyTable = m_reader.makeTable(m_output.companies(), m_output.user, TableSuffix);
                m_rows = m_output.rows(database, m_companyTable);
            }
            const SelectStatement select = groupStatement(database, m_rows, m_companyTable, group, m_choice);
            *records = database.select(select.sql(), select.values());
        },
        [=, this] {
            emit found(group, *records);
            read(groups);
        },
        [this](const QString& message) {
            // A failure ends the chain: groups still waiting aren't read and finished isn't
            // emitted.
            m_busy.reset();
            emit failed(message);
        });
}
