/*
 * Adds a column of results for each company statistic to the right of the output and then decides
 * what stays visible. fill() first has the rows gathered into blocks, one for each company or
 * period, since a formula needs neighbouring cells. For each block fillBlock writes the results
 * into the row m_result, tests them against the criteria and hides the block or passes it to
 * showResult or showEveryRow. Which of these it is depends on m_listed, the fields chosen without
 * a function.
 */
#include "screener/statistics/page/company_statistics.h"

#include "platform/grid/grid_formula.h"
#include "platform/text/date_format.h"
#include "screener/statistics/page/row_blocks.h"

namespace {

class CompanyStatistics
{
public:
    CompanyStatistics(GridDocument& grid, const StatisticsChoice& choice);
    void fill();

private:
    void fillBlock(const RowBlock& block);
    void write(const RowBlock& block, int column, const StatisticsRow& row);
    void writeFormula(const RowBlock& block, int column, const StatisticsRow& row);
    void writeText(const RowBlock& block, int column, const StatisticsRow& row);
    void showEveryRow(const RowBlock& block);
    void showResult(const RowBlock& block);
    void hideFields();

    GridDocument& m_grid;
    const StatisticsChoice& m_choice;
    // Taken before fill() adds columns, so it is also the index of the first result column.
    const int m_fields; // columns of the output
    const int m_dates;
    // Worked out from m_dates, so it has to be declared after it.
    const bool m_hasPeriods;
    QList<StatisticsRow> m_rows; // each has a column
    // By the index of m_rows.
    QList<StatisticsCriterion> m_criteria;
    QList<int> m_listed; // columns of which every row is shown
    OutputDates m_days;
    int m_result = 0; // the row with the results of a block
    int m_shown = 0;
};

CompanyStatistics::CompanyStatistics(GridDocument& grid, const StatisticsChoice& choice)
    : m_grid(grid), m_choice(choice), m_fields(grid.colCount()), m_dates(dateColumn(grid)),
      m_hasPeriods(choice.periods != StatisticsChoice::Periods::None && m_dates > 0)
{
    for (const StatisticsRow& row : choice.rowsOf(StatisticsGroup::Company)) {
        if (row.function == StatisticsFunction::None)
            m_listed << choice.fields[row.field].column;
        else
            m_rows << row;
    }
    for (const StatisticsRow& row : std::as_const(m_rows))
        m_criteria << choice.criterionOf(row);
}

void CompanyStatistics::fill()
{
    // With no listed fields the last row of a period is put on top, where it stays visible as the
    // result row.
    const QList<RowBlock> blocks =
        m_hasPeriods ? gatherPeriods(m_grid, m_dates, m_choice, m_listed.isEmpty()) : gatherCompanies(m_grid);
    m_grid.setColCount(m_fields + int(m_rows.size()));
    for (int i = 0; i < m_rows.size(); ++i) {
        m_grid.setColumnFormat(m_fields + i, {.align = ToTheRight});
        m_grid.setText(m_fields + i, 0, nameOf(m_rows[i].function) + m_choice.fields[m_rows[i].field].text);
    }
    for (const RowBlock& block : blocks)
        fillBlock(block);
    hideFields();
}

void CompanyStatistics::fillBlock(const RowBlock& block)
{
    // For a period in rows 5 to 9 with listed fields the results go to row 9; otherwise they go to
    // row 5.
    m_result = m_hasPeriods && !m_listed.isEmpty() ? block.last : block.first;
    bool isWanted = true;
    for (int i = 0; i < m_rows.size(); ++i) {
        const int column = m_fields + i;
        write(block, column, m_rows[i]);
        // Reads back what write() has just put into the cell, so the order of the two matters.
        if (isWanted && !m_criteria[i].comparison.isEmpty())
            isWanted = m_criteria[i].holds(m_grid.number(column, m_result));
    }
    // Hidden rather than removed, since removing rows would shift the blocks that follow.
    if (!isWanted) {
        for (int row = block.first; row <= block.last; ++row)
            m_grid.setRowHeight(row, 0);
    } else if (m_listed.isEmpty()) {
        showResult(block);
    } else {
        showEveryRow(block);
    }
}

void CompanyStatistics::write(const RowBlock& block, int column, const StatisticsRow& row)
{
    const StatisticsField& field = m_choice.fields[row.field];
    if (field.kind == StatisticsField::Kind::Number)
        writeFormula(block, column, row);
    else
        writeText(block, column, row);
}

// Whole numbers without decimals, others with four.
void CompanyStatistics::writeFormula(const RowBlock& block, int column, const StatisticsRow& row)
{
    const int field = m_choice.fields[row.field].column;
    const FormulaNames names = m_grid.formulaNames();
    const QString formula = nameOf(row.function) + "(" + cellName(field, block.first, names) + ": " +
                            cellName(field, block.last, names) + ")";
    // A count of nothing is 0 and not a missing value, so it doesn't need a number in the block.
    if (row.function == StatisticsFunction::Count)
        return m_grid.setFormula(column, m_result, formula);
    int number = block.first;
    while (number <= block.last && !m_grid.isNumber(field, number))
        ++number;
    // A block without numbers shows the missing sign instead of, say, a sum of 0.
    if (number > block.last)
        return m_grid.setText(column, m_result, Missing);
    m_grid.setFormula(column, m_result, formula, "0.0000");
    // The text after the first formatting decides: 12.5 stays 12.5000, while 12 and also 12.00001
    // come out as 12.
    if (m_grid.text(column, m_result).endsWith(".0000"))
        m_grid.setFormula(column, m_result, formula, "0");
}

void CompanyStatistics::writeText(const RowBlock& block, int column, const StatisticsRow& row)
{
    const StatisticsField& field = m_choice.fields[row.field];
    if (!field.allows(row.function))
        return m_grid.setText(column, m_result, Missing);
    int count = 0;
    QDate first, last;
    for (int at = block.first; at <= block.last; ++at) {
        const QString text = m_grid.text(field.column, at);
        if (isMissing(text))
            continue;
        ++count;
        if (row.function == StatisticsFunction::Count)
            continue;
        const QDate date = m_days.read(text);
        // An invalid QDate is less than a valid one. That suits last, which may start out invalid,
        // but first would stay invalid if it weren't replaced by the first date.
        first = first.isValid() ? std::min(first, date) : date;
        last = std::max(last, date);
    }
    if (row.function == StatisticsFunction::Count)
        m_grid.setNumber(column, m_result, count, "0");
    else
        m_grid.setText(
            column, m_result,
            count == 0 ? Missing
                       : formatDate(row.function == StatisticsFunction::Min ? first : last, u"dd/MM/yyyy"));
}

// The others follow it wherever it is sorted, so that its formulas stay right.
void CompanyStatistics::showResult(const RowBlock& block)
{
    // Blocks that fail a criterion don't come here, so the numbers run without gaps.
    m_grid.setText(0, block.first, QString::number(++m_shown));
    for (int row = block.first + 1; row <= block.last; ++row) {
        m_grid.setRowHeight(row, 0);
        m_grid.setRowData(row, {.level = 1});
    }
}

// Sorting may scatter these rows, so they have results in place of formulas: each company's in all of its
// rows, those of a period in its last one.
void CompanyStatistics::showEveryRow(const RowBlock& block)
{
    for (int column = m_fields; column < m_grid.colCount(); ++column) {
        // Read before the loop, which overwrites the formula in that row with its own result.
        const QString text = m_grid.text(column, m_result);
        for (int row = m_hasPeriods ? m_result : block.first; row <= block.last; ++row)
            m_grid.setText(column, row, text);
    }
}

void CompanyStatistics::hideFields()
{
    // Width 0 hides a field but keeps its cells for the formulas. Date columns stay visible with
    // periods or listed fields, to show which day a row is of.
    for (int column = firstField; column < m_fields; ++column) {
        const bool isDate = m_grid.text(column, 0).contains("DATE", Qt::CaseInsensitive);
        if (!m_listed.contains(column) && !(isDate && (m_hasPeriods || !m_listed.isEmpty())))
            m_grid.setColWidth(column, 0);
    }
}

} // namespace

void addCompanyStatistics(GridDocument& source, const StatisticsChoice& choice)
{
    CompanyStatistics(source, choice).fill();
}
