#include "finance/company_results.h"

#include "core/database/connection.h"
#include "core/figures/periods.h"

namespace {

// Halves and years end some months off the year before when the company has moved the end of its year.
const ResultPeriod* yearBefore(const QList<ResultPeriod>& periods, const ResultPeriod& latest)
{
    const ResultPeriod* found = nullptr;
    int nearest = latest.isQuarter() ? 1 : 6;
    for (const ResultPeriod& other : periods) {
        const int distance = std::abs(monthsBetween(other.period, latest.period) - 12);
        if (distance < nearest) {
            nearest = distance;
            found = &other;
        }
    }
    return found;
}

} // namespace

QString ResultPeriod::heading() const
{
    const QString caption = isQuarter()            ? PeriodCaption(number, "QUARTERLY")
                            : number == NineMonths ? "9 months"
                                                   : PeriodCaption(number, {});
    const QString text = (caption + " " + QString::number(period)).trimmed();
    // Years of another length are rare, and nobody would guess them from the figures.
    return isQuarter() || number != FullYear || months == 12 ? text
                                                             : text + " (" + QString::number(months) + ")";
}

CompanyResults::CompanyResults(TFIBXConnection& database, const QString& company)
    : m_database(database), m_company(company.trimmed().toInt())
{
    m_displayType = database.selectValue("SELECT DISP_TYPE FROM NEWCOMPDATA WHERE CO_CODE = ?", {m_company})
                        .toString()
                        .trimmed();
    if (m_displayType.isEmpty())
        m_displayType = "GEN";
    m_layoutType = m_displayType == "BANK" ? "BANK" : "GEN";
}

QList<LayoutRow> CompanyResults::rows() const
{
    return layoutRows(m_database.select(
        "SELECT * FROM QUARTERLY_DISP_FMT WHERE \"TYPE\" = ? AND DISPLAY_DETAILED = 'T' ORDER BY ROWNO",
        {m_layoutType}));
}

QList<LayoutRow> CompanyResults::subItems(const LayoutRow& parent)
{
    if (!m_subItems) {
        m_subItems = layoutRows(m_database.select(
            "SELECT * FROM QUAT_SUB_DISP_FMT WHERE \"TYPE\" = ? AND DISPLAY_DETAILED = 'T' ORDER BY ROWNO",
            {m_layoutType}));
    }
    QList<LayoutRow> items;
    for (const LayoutRow& item : std::as_const(*m_subItems)) {
        if (item.parentField == parent.field)
            items << item;
    }
    return items;
}

QList<ResultPeriod> CompanyResults::quarters() const
{
    return read("QUARTERLY");
}

QList<ResultPeriod> CompanyResults::periods(ResultPeriod::Kind kind) const
{
    return read("HYREPORTED", " AND NOOFMONTHS = " + QString::number(kind));
}

QList<ResultPeriod> CompanyResults::read(const QString& table, const QString& condition) const
{
    QList<ResultPeriod> periods;
    TRecordSet records = m_database.select("SELECT YRC, NOOFMONTHS, NOM FROM " + table +
                                               " WHERE CO_CODE = ?" + condition + " ORDER BY YRC DESC",
                                           {m_company});
    for (; !records.Eof(); records.MoveNext()) {
        periods << ResultPeriod{table, records.FieldAsInteger(0), records.FieldAsInteger(1),
                                records.FieldAsInteger(2)};
    }
    return periods;
}

StatementColumn CompanyResults::column(const ResultPeriod& period)
{
    Source& source = m_sources[period.table];
    source.first = source.first ? std::min(source.first, period.period) : period.period;
    source.last = std::max(source.last, period.period);

    const QString key = QString("%1 %2 %3").arg(period.table).arg(period.period).arg(period.number);
    m_periods.insert_or_assign(key, period);
    return {period.heading(), {.key = key, .period = period.period}};
}

QList<StatementColumn> CompanyResults::columns(const ResultComparison& comparison,
                                               const QString& changeHeading, bool newestFirst)
{
    const StatementColumn latest = column(comparison.latest);
    if (!comparison.before)
        return {latest};
    const StatementColumn before = column(*comparison.before);
    const StatementColumn change{changeHeading, {}, latest.data.key, before.data.key};
    return newestFirst ? QList{latest, before, change} : QList{before, latest, change};
}

TRecordSet CompanyResults::readFigures(const QString& table, const LayoutRow& row) const
{
    const Source& source = m_sources.at(table);
    const QString condition = "D.CO_CODE = ? AND D.YRC BETWEEN ? AND ?";
    const SqlValues values{m_company, source.first, source.last};
    if (row.linkTable.isEmpty() || row.linkField.isEmpty())
        return m_database.select("SELECT * FROM " + table + " D WHERE " + condition, values);
    return linkedRecords(m_database, table, "YRC", row, condition, values);
}

Figure CompanyResults::figure(const LayoutRow& row, const StatementColumn& column)
{
    const ResultPeriod& shown = period(column);
    Source& source = m_sources.at(shown.table);
    if (!source.figures) {
        source.figures.emplace(
            [this, table = shown.table](const LayoutRow& row) { return readFigures(table, row); });
    }
    const FieldReader* record =
        source.figures->record(row, {{"YRC", shown.period}, {"NOOFMONTHS", shown.number}});
    if (!record)
        return row.linkTable.isEmpty() ? "" : "NA";

    auto formula = m_formulas.constFind(row.field);
    if (formula == m_formulas.cend())
        formula = m_formulas.insert(row.field, LayoutFormula(row.field));
    const std::optional<double> value = formula->figure(*record);
    const bool isSubItem = !row.parentField.isEmpty();
    return value || !isSubItem ? Figure(value) : Figure(0, "0");
}

QList<ResultComparison> compareWithYearBefore(const QList<ResultPeriod>& periods, int count, bool repeated)
{
    QList<ResultComparison> comparisons;
    for (const ResultPeriod& latest : periods.first(std::min<qsizetype>(count, periods.size()))) {
        const bool isShown =
            std::any_of(comparisons.cbegin(), comparisons.cend(),
                        [&latest](const ResultComparison& other) { return other.before == latest; });
        const ResultPeriod* before = yearBefore(periods, latest);
        if (!isShown || (repeated && before))
            comparisons << ResultComparison{latest, before ? std::optional(*before) : std::nullopt};
    }
    return comparisons;
}
