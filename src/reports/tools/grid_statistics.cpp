#include "reports/tools/grid_statistics.h"

#include "core/currency/money_view.h"
#include "platform/grid/grid_document.h"
#include "platform/text/format_number.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

const QString Key = QStringLiteral("statistics");

enum Line { Maximum, Minimum, Range, Aggregate, Count, Mean, Median, Mode, Deviation, LineCount };
const char* const Captions[LineCount] = {"Maximum", "Minimum", "Range", "Aggregate",    "Count",
                                         "Mean",    "Median",  "Mode",  "Std Deviation"};

// Columns with one of these words in their heading hold no figures, or none that can be summed.
const QStringList TextWords = {"YEAR",   "VAR%",        "NAME",       "COMPANY",  "INDUSTRY",
                               "HOUSE",  "ALIAS",       "GROUP",      "AGG",      "AUDITOR",
                               "TYPE",   "NOC",         "ADDRESS",    "QUARTER",  "TTM",
                               "NATURE", "DESIGNATION", "IND / NIND", "DIRECTOR", "?"};
const QStringList PerShareWords = {"B.V RS",   "DIV%",     "CPS RS.", "EPS RS.",
                                   "52 W - H", "52 W - L", "P/BV",    "P/C"};

// Ratios of which neither sum nor mean says anything: that of all rows is the ratio of their sums.
struct Quotient
{
    const char* field;
    const char* above;
    const char* below;
    const char* counted; // companies with at least 1 of it
};
const Quotient Quotients[] = {{"APE", "MKTCAP", "NP", "EPS"}, {"RLFYPE", "MKTCAP", "RLFYNP", "RLFYEPS"}};

bool hasWord(const QString& heading, const QStringList& words)
{
    const QString text = heading.toUpper();
    return std::any_of(words.begin(), words.end(), [&](const QString& word) { return text.contains(word); });
}

bool sameFloat(double a, double b)
{
    return std::abs(b - a) < 1e-8;
}

double median(const std::vector<double>& sorted)
{
    const size_t middle = sorted.size() / 2;
    return sorted.size() % 2 ? sorted[middle] : (sorted[middle - 1] + sorted[middle]) / 2;
}

// The value that is there most often, when no other is there as often.
std::optional<double> mode(const std::vector<double>& sorted)
{
    if (sorted.size() == 1)
        return sorted.front();
    size_t longest = 1;
    std::optional<double> value;
    for (size_t begin = 0, end = 0; begin < sorted.size(); begin = end) {
        while (end < sorted.size() && sameFloat(sorted[begin], sorted[end]))
            ++end;
        if (end - begin > longest) {
            longest = end - begin;
            value = sorted[begin];
        } else if (end - begin == longest) {
            value.reset();
        }
    }
    return value;
}

double deviation(const std::vector<double>& values, double sum)
{
    const double mean = sum / double(values.size());
    double squares = 0;
    for (const double value : values)
        squares += (value - mean) * (value - mean);
    return std::sqrt(squares / double(values.size() - 1));
}

// Without a figure, or a "-" in place of one, in any column.
bool isHeading(const GridDocument& grid, int row)
{
    for (int col = 1; col < grid.colCount(); ++col) {
        if (grid.isNumber(col, row) || grid.text(col, row) == "-")
            return false;
    }
    return true;
}

std::vector<int> rowsToCount(const GridDocument& grid)
{
    std::vector<int> all, amounts;
    for (int row = grid.fixedRows(); row < grid.rowCount(); ++row) {
        const RowData data = grid.rowData(row);
        if (data.isSummary || data.level > 0 || !grid.isRowShown(row) || isHeading(grid, row))
            continue;
        all.push_back(row);
        if (moneyKind(data.currOpt, grid.text(0, row)) == MoneyKind::Amount)
            amounts.push_back(row);
    }
    return amounts.empty() ? all : amounts;
}

// The nearest text above the statistics that is no figure: totals may stand there too.
QString headingOf(const GridDocument& grid, int column, int top)
{
    for (int row = top - 1; row >= 0; --row) {
        const QString text = grid.baseText(column, row).trimmed(); // in the currency of the words above
        if (!text.isEmpty() && !grid.isNumber(column, row) && grid.isRowShown(row))
            return text;
    }
    return {};
}

class Column
{
public:
    Column(GridDocument& grid, int column, int top, const std::vector<int>& rows)
        : m_grid(grid), m_column(column), m_top(top), m_rows(rows), m_heading(headingOf(grid, column, top))
    {
    }

    void fill()
    {
        const bool hasFigures = std::any_of(m_rows.begin(), m_rows.end(),
                                            [this](int row) { return m_grid.isNumber(m_column, row); });
        if (!hasFigures || hasWord(m_heading, TextWords)) {
            for (int line = 0; line < LineCount; ++line)
                m_grid.setText(m_column, m_top + line, "N.A");
            return;
        }
        std::vector<double> values;
        for (const int row : m_rows)
            values.push_back(m_grid.number(m_column, row).value_or(0));
        std::sort(values.begin(), values.end());
        const double sum = std::accumulate(values.begin(), values.end(), 0.0);
        const auto nonZero =
            std::find_if(values.begin(), values.end(), [](double value) { return value != 0; });
        const double least = nonZero == values.end() ? 0 : *nonZero;

        show(Maximum, values.back());
        show(Minimum, least);
        show(Range, values.back() - least);
        m_grid.setNumber(m_column, m_top + Count, double(values.size()), "0");
        show(Median, median(values));
        show(Mode, mode(values), "N.A");
        show(Deviation, values.size() > 2 ? std::optional(deviation(values, sum)) : std::nullopt);
        if (hasWord(m_heading, PerShareWords)) {
            show(Aggregate, {}, "-");
            show(Mean, {}, "-");
        } else if (m_heading.compare("P/E", Qt::CaseInsensitive) == 0) {
            show(Aggregate, quotientOfSums());
            show(Mean, {});
        } else {
            show(Aggregate, sum);
            show(Mean, sum / double(values.size()));
        }
    }

private:
    void show(Line line, std::optional<double> value, const QString& without = {})
    {
        if (value)
            m_grid.setNumber(m_column, m_top + line, *value);
        else
            m_grid.setText(m_column, m_top + line, without);
    }

    int columnOf(const char* field) const
    {
        for (int col = 0; col < m_grid.colCount(); ++col) {
            if (m_grid.colData(col).field.compare(QLatin1String(field), Qt::CaseInsensitive) == 0)
                return col;
        }
        return -1;
    }

    std::optional<double> quotientOfSums() const
    {
        for (const Quotient& quotient : Quotients) {
            if (m_grid.colData(m_column).field.compare(QLatin1String(quotient.field), Qt::CaseInsensitive) !=
                0)
                continue;
            const int above = columnOf(quotient.above), below = columnOf(quotient.below);
            const int counted = columnOf(quotient.counted);
            if (m_grid.colData(above).currOpt == "R")
                return {}; // market shares
            double sumAbove = 0, sumBelow = 0;
            for (const int row : m_rows) {
                const double value = m_grid.baseNumber(above, row).value_or(0);
                if (value == 0 || m_grid.baseNumber(counted, row).value_or(0) < 1)
                    continue;
                sumAbove += value;
                sumBelow += m_grid.baseNumber(below, row).value_or(0);
            }
            if (sumAbove > 0 && sumBelow > 0)
                return sumAbove / sumBelow;
        }
        return {};
    }

    GridDocument& m_grid;
    const int m_column;
    const int m_top;
    const std::vector<int>& m_rows;
    const QString m_heading;
};

} // namespace

int statisticsRow(const GridDocument& grid)
{
    for (int row = 0; row < grid.fixedRows(); ++row) {
        if (grid.rowData(row).key == Key)
            return row;
    }
    return -1;
}

bool hasStatistics(const GridDocument& grid)
{
    return statisticsRow(grid) >= 0;
}

void addStatistics(GridDocument& grid, int row, const QColor& background)
{
    if (hasStatistics(grid) || grid.rowCount() == 0)
        return;
    const GridDocument::Batch batch(grid);
    const int fixed = grid.fixedRows();
    const int top = row > 0 ? std::min(row, fixed) : fixed;
    grid.insertApart(top, LineCount);
    grid.setFixedRows(fixed + LineCount);
    for (int line = 0; line < LineCount; ++line) {
        RowData data;
        data.key = Key;
        data.isSummary = true;
        grid.setRowData(top + line, data);
        grid.setText(0, top + line, Captions[line]);
    }
    const QRect lines(0, top, grid.colCount(), LineCount);
    grid.setFormat(lines, {.colour = QColor(), .background = background, .align = Qt::AlignRight});
    grid.setFormat(QRect(0, top, 1, LineCount), {.bold = true, .align = Qt::AlignLeft});
    updateStatistics(grid);
}

void removeStatistics(GridDocument& grid)
{
    const int top = statisticsRow(grid);
    if (top >= 0)
        grid.removeRows(top, LineCount);
}

void updateStatistics(GridDocument& grid)
{
    const int top = statisticsRow(grid);
    if (top < 0)
        return;
    const GridDocument::Batch batch(grid);
    const std::vector<int> rows = rowsToCount(grid);
    for (int col = 1; col < grid.colCount(); ++col) {
        if (grid.isColVisible(col))
            Column(grid, col, top, rows).fill();
    }
}
