#include "reports/blocks/section_sheet.h"

#include "core/currency/money_view.h"
#include "core/database/database_error.h"
#include "core/figures/company_figures.h"
#include "platform/grid/grid_document.h"
#include "reports/blocks/report_part.h"
#include "reports/list/list_grid.h"
#include "reports/list/list_screen.h"
#include "reports/screen_request.h"
#include "reports/statement/statement_grid.h"

CompanyFigures& BlockColumn::company() const
{
    return m_block->sheet.company;
}

int BlockColumn::column() const
{
    const qsizetype place = m_block->periods.indexOf(m_period);
    return place < 0 ? -1 : m_block->firstColumn + int(place);
}

Number BlockColumn::operator[](const QString& column) const
{
    return company().at(m_period, column);
}

PerShare BlockColumn::perShare(const QString& column) const
{
    return company().perShare(m_period, column);
}

PerShare BlockColumn::perShare(const Number& figure) const
{
    return company().perShare(m_period, figure);
}

Number BlockColumn::row(const QString& caption) const
{
    const int row = m_block->sheet.findRow(caption, m_block->row);
    if (row < 0 || column() < 0)
        return {};
    const Number shown = m_block->sheet.shown(column(), row);
    return shown ? Number(m_block->sheet.grid.baseNumber(column(), row)).withGaps(shown.gaps()) : shown;
}

Number BlockColumn::total() const
{
    Number sum = Number::emptyField().withGaps(0);
    for (int row = m_block->firstRow; row < m_block->row; ++row) {
        if (const Number shown = m_block->sheet.shown(column(), row); !shown.isMissing())
            sum += shown;
    }
    return sum;
}

bool BlockColumn::isFirst() const
{
    return m_period == m_block->periods.value(0);
}

BlockColumn BlockColumn::before() const
{
    return {*m_block, company().yearBefore(m_period)};
}

BlockColumn BlockColumn::quartersBefore(int count) const
{
    return {*m_block, monthsEarlier(m_period, count * 3)};
}

int SectionSheet::period(int column) const
{
    return grid.colData(column).period;
}

QList<int> SectionSheet::periods(int firstColumn, int count) const
{
    QList<int> periods;
    for (int column = firstColumn; column < firstColumn + count; ++column)
        periods << period(column);
    return periods;
}

int SectionSheet::addRows(int count)
{
    const int first = grid.rowCount();
    grid.setRowCount(first + count);
    return first;
}

int SectionSheet::addHeading(const QString& caption)
{
    const int row = addRows(1);
    grid.setText(0, row, caption);
    grid.merge(0, row, grid.colCount() - 1, row);
    grid.setBold(0, row);
    return row;
}

int SectionSheet::addPeriods(const QString& caption, const QList<int>& periods)
{
    const int row = addRows(1);
    grid.setColCount(std::max(grid.colCount(), int(periods.size()) + 1));
    grid.setText(0, row, caption);
    grid.setBold(0, row);
    for (int i = 0; i < periods.size(); ++i) {
        if (periods.at(i) != 0)
            grid.setText(i + 1, row, QString::number(periods.at(i)));
        grid.setFormat(i + 1, row, {.bold = true, .align = Qt::AlignRight});
    }
    return row;
}

int SectionSheet::addBlock(std::span<const BlockRow> rows, const QList<int>& periods)
{
    const int first = addRows(int(rows.size()));
    fillBlock(first, rows, periods, 1);
    return first;
}

int SectionSheet::addList(const ListScreen& list, const TRecordSet& records)
{
    const GridDocument rows = listGrid(list, {}, records);
    const int first = addCopy(rows);
    for (int row = first; row < grid.rowCount(); ++row)
        grid.setRowData(row, {});
    return first;
}

int SectionSheet::addStatement(StatementGrid shown)
{
    for (LayoutRow& row : shown.rows)
        row.currOpt.clear();
    const GridDocument rows = statementDocument(shown);
    const int first = addCopy(rows);
    for (int column = 0; column < rows.colCount(); ++column) {
        ColumnData data = grid.colData(column);
        data.tags.insert(rows.colData(column).tags);
        grid.setColData(column, data);
    }
    statement = std::make_shared<const StatementGrid>(std::move(shown));
    return first;
}

int SectionSheet::addCopy(const GridDocument& rows)
{
    const int first = addRows(rows.rowCount());
    grid.setColCount(std::max(grid.colCount(), rows.colCount()));
    for (int row = 0; row < rows.rowCount(); ++row) {
        grid.copyRow(rows, row, first + row);
        for (int column = 0; column < rows.colCount(); ++column) {
            const std::optional<Qt::Alignment> align = rows.columnFormat(column).align;
            if (align && !rows.format(column, row).align)
                grid.setAlign(column, first + row, *align);
        }
    }
    return first;
}

void SectionSheet::fillBlock(int firstRow, std::span<const BlockRow> rows, const QList<int>& periods,
                             int firstColumn)
{
    const GridDocument::Batch batch(grid);
    BlockColumn::Block block{*this, periods, firstColumn, firstRow, firstRow};
    try {
        for (const BlockRow& row : rows) {
            fill(block, row);
            ++block.row;
        }
    } catch (const DatabaseError&) {
        for (const BlockRow& row : rows)
            m_lost.insert(row.caption, firstRow);
        throw;
    }
}

void SectionSheet::addPart(const QString& name, const std::function<void()>& add)
{
    const int first = grid.rowCount();
    const qsizetype chartCount = charts.size();
    if (addReportPart(grid, name, add))
        return;
    charts.remove(chartCount, charts.size() - chartCount);
    m_missing.removeIf([first](const QPoint& cell) { return cell.y() >= first; });
    for (int& row : m_lost)
        row = std::min(row, first);
}

void SectionSheet::fillPart(const QString& name, const QRect& cells, const std::function<void()>& fill)
{
    const int rows = grid.rowCount();
    if (addReportPart(grid, name, fill))
        return;
    const QString problem = grid.text(0, rows);
    grid.setRowCount(rows);
    for (int row = cells.top(); row <= cells.bottom(); ++row) {
        for (int column = cells.left(); column <= cells.right(); ++column)
            grid.setText(column, row, {});
    }
    grid.merge(cells);
    grid.setText(cells.left(), cells.top(), problem);
    grid.setFormat(cells.left(), cells.top(),
                   {.bold = true, .colour = QColor(Qt::darkRed), .align = Qt::AlignLeft, .wrap = true});
}

void SectionSheet::fillRow(int row, const BlockRow& description, const QList<int>& periods, int firstColumn)
{
    fill({*this, periods, firstColumn, row, row}, description);
}

void SectionSheet::fillRows(std::span<const PlacedRow> rows, const QList<int>& periods, int firstColumn)
{
    const GridDocument::Batch batch(grid);
    for (const PlacedRow& placed : rows)
        fillRow(placed.row, {{}, placed.value, placed.pattern}, periods, firstColumn);
}

void SectionSheet::fill(const BlockColumn::Block& block, const BlockRow& description)
{
    const int row = block.row;
    if (!description.caption.isEmpty()) {
        grid.setText(0, row, description.caption);
        grid.setBold(0, row, description.bold);
    }
    if (!description.value)
        return;
    grid.setColCount(std::max(grid.colCount(), block.firstColumn + int(block.periods.size())));
    if (!description.currOpt.isEmpty()) {
        RowData data = grid.rowData(row);
        data.currOpt = MoneyByCell;
        grid.setRowData(row, data);
    }
    for (int i = 0; i < block.periods.size(); ++i) {
        const int column = block.firstColumn + i;
        if (block.periods.at(i) == 0)
            continue;
        write(column, row, description.value({block, block.periods.at(i)}), description.pattern);
        if (description.bold)
            grid.setBold(column, row);
        if (!description.currOpt.isEmpty())
            setCellMoney(grid, column, row, {description.currOpt, block.periods.at(i)});
    }
}

int SectionSheet::findRow(const QString& caption, int above) const
{
    // One of that name further up than the part that was lost means something else.
    const int lost = m_lost.value(caption, -1);
    int row = above - 1;
    while (row > lost && grid.text(0, row) != caption)
        --row;
    return row > lost ? row : -1;
}

Number SectionSheet::shown(int column, int row) const
{
    if (m_missing.contains({column, row})) // it may read "0" all the same
        return {};
    const int gaps = m_gaps.value({column, row});
    if (const std::optional<double> shown = grid.number(column, row))
        return Number(*shown).withGaps(gaps);
    return grid.isEmpty(column, row) ? Number::emptyField().withGaps(gaps) : Number();
}

void SectionSheet::write(int column, int row, const Number& value, const QString& pattern)
{
    if (value.isMissing())
        m_missing.insert({column, row});
    else
        m_missing.remove({column, row});
    m_gaps.insert({column, row}, value.gaps());
    if (value)
        grid.setNumber(column, row, value.value(), pattern);
    else
        grid.setText(column, row, value.isMissing() ? missing : QString());
    grid.setAlign(column, row, Qt::AlignRight);
}
