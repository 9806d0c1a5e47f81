#include "core/currency/variance_columns.h"

#include "core/currency/money_view.h"
#include "platform/grid/grid_document.h"

namespace {

const QString Tag = QStringLiteral("variance");

int columnOf(const GridDocument& grid, const QString& key)
{
    for (int col = 0; col < grid.colCount(); ++col) {
        if (grid.colData(col).key == key)
            return col;
    }
    return -1;
}

// Differences that should be 0 are often some billionths instead.
bool isZero(double value)
{
    return std::abs(value) < 1e-6;
}

QString markOf(double now, double before)
{
    if (isZero(before))
        return "  -  ";
    if (isZero(now) || (now > 0) == (before > 0))
        return {};
    return now > 0 ? "  LP  " : "  PL  ";
}

// The two columns of one variance, as they stand in the grid now.
class Variance
{
public:
    Variance(GridDocument& grid, int column, const VarianceColumn& what, const MoneyView& money)
        : m_grid(grid), m_column(column), m_what(what), m_money(money), m_newer(columnOf(grid, what.newer)),
          m_older(columnOf(grid, what.older))
    {
    }

    void fill(int row)
    {
        const std::optional<double> now = figure(m_newer, row), before = figure(m_older, row);
        if (m_grid.rowData(row).currOpt.isEmpty() && !now && !before)
            return;
        write(row, now, before);
        ColorBySign(m_grid, m_column, row);
    }

private:
    std::optional<double> figure(int column, int row) const
    {
        if (!m_grid.formula(column, row).isEmpty())
            return m_grid.number(column, row);
        const std::optional<double> stored = m_grid.baseNumber(column, row);
        const ColumnData ofColumn = m_grid.colData(column);
        const RowData ofRow = m_grid.rowData(row);
        MoneyKind kind = moneyKind(ofColumn.currOpt);
        if (!ofRow.currOpt.isEmpty() && (ofColumn.currOpt.isEmpty() || kind != MoneyKind::Plain))
            kind = moneyKind(ofRow.currOpt, m_grid.text(0, row));
        return stored ? m_money.shown(*stored, kind, ofColumn.period ? ofColumn.period : ofRow.period)
                      : std::nullopt;
    }

    void write(int row, std::optional<double> now, std::optional<double> before)
    {
        if (!now || !before) {
            const QString text = m_grid.text(m_newer, row);
            m_grid.setText(m_column, row, !now && text == m_grid.text(m_older, row) ? text : "-");
            return;
        }
        if (m_what.newerMonths != m_what.olderMonths && m_what.newerMonths > 0 && m_what.olderMonths > 0) {
            *now *= 12.0 / m_what.newerMonths;
            *before *= 12.0 / m_what.olderMonths;
        }
        const QString mark = m_what.hasMarks ? markOf(*now, *before) : QString();
        const std::optional<double> change =
            m_what.isDifference ? *now - *before : percentChange(*now, *before);
        if (!mark.isEmpty() && m_what.marksAreZero)
            m_grid.setNumber(m_column, row, 0, m_what.pattern);
        else if (!mark.isEmpty())
            m_grid.setText(m_column, row, mark);
        else if (change)
            m_grid.setNumber(m_column, row, std::min(*change, m_what.highest), m_what.pattern);
        else
            m_grid.setText(m_column, row, "-");
    }

    GridDocument& m_grid;
    int m_column;
    const VarianceColumn& m_what;
    const MoneyView& m_money;
    int m_newer;
    int m_older;
};

} // namespace

std::optional<double> percentChange(double now, double before)
{
    if (isZero(before))
        return isZero(now) ? std::optional(0.0) : std::nullopt;
    return (now - before) / std::abs(before) * 100;
}

void setVariance(GridDocument& grid, int column, const VarianceColumn& variance)
{
    ColumnData data = grid.colData(column);
    data.currOpt = "N";
    data.tags.insert(Tag, QVariant::fromValue(variance));
    grid.setColData(column, data);
}

bool isVariance(const GridDocument& grid, int column)
{
    return grid.colData(column).tags.contains(Tag);
}

void fillVariances(GridDocument& grid, const MoneyView& money, int firstRow, int rowCount)
{
    const GridDocument::Batch batch(grid);
    for (int col = 0; col < grid.colCount(); ++col) {
        const QVariant tag = grid.colData(col).tags.value(Tag);
        if (!tag.isValid())
            continue;
        const auto what = tag.value<VarianceColumn>();
        Variance variance(grid, col, what, money);
        for (int row = firstRow; row < firstRow + rowCount; ++row) {
            const RowData data = grid.rowData(row);
            const bool isPlain = !data.currOpt.isEmpty() && moneyKind(data.currOpt) == MoneyKind::Plain;
            if (row >= grid.fixedRows() && !data.isSummary && !isPlain)
                variance.fill(row);
        }
    }
}

QColor signColour(double change)
{
    return change > 0 ? Qt::darkGreen : change < 0 ? Qt::red : Qt::blue;
}

void ColorBySign(GridDocument& grid, int column, int row)
{
    const std::optional<double> number = grid.number(column, row);
    grid.setColour(column, row, number ? signColour(*number) : QColor());
}
