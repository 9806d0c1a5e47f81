#pragma once

#include "reports/blocks/block_row.h"
#include "reports/blocks/graph_master.h"

#include <QPoint>
#include <QSet>

#include <memory>
#include <span>

class GridDocument;
class TRecordSet;
struct ListScreen;
struct StatementGrid;

constexpr double Millions = 10; // that a crore has

// The grid of a report while sections write their blocks into it, below one another or into rows that are
// there already. Captions stand in the first column.
class SectionSheet
{
public:
    SectionSheet(GridDocument& grid, CompanyFigures& company) : grid(grid), company(company) {}

    GridDocument& grid;
    CompanyFigures& company;
    QString missing = "-"; // what stands where nothing can be worked out
    QList<PlacedChart> charts;
    std::shared_ptr<const StatementGrid> statement; // whose rows open

    int period(int column) const; // that a column shows figures of; 0: none
    QList<int> periods(int firstColumn, int count) const;

    // These add rows at the end and give the index of the first.
    int addRows(int count);
    int addHeading(const QString& caption); // over all columns
    int addPeriods(const QString& caption, const QList<int>& periods);
    int addBlock(std::span<const BlockRow> rows, const QList<int>& periods);
    // Headings and records as a list shows them. Its figures stay in the currency of the report.
    int addList(const ListScreen& list, const TRecordSet& records);
    // The same of a statement. A report has one.
    int addStatement(StatementGrid statement);

    // A part that the report can do without: when the database lacks what it reads, a line in red stands in
    // its place, below the others or in cells that the report has for it.
    void addPart(const QString& name, const std::function<void()>& add);
    void fillPart(const QString& name, const QRect& cells, const std::function<void()>& fill);

    // The same rows for further columns. A period of 0 leaves its column as it is.
    void fillBlock(int firstRow, std::span<const BlockRow> rows, const QList<int>& periods, int firstColumn);

    // Figures of a row that is there, from a column on. A row without a caption keeps the one it has.
    void fillRow(int row, const BlockRow& description, const QList<int>& periods, int firstColumn = 1);
    void fillRows(std::span<const PlacedRow> rows, const QList<int>& periods, int firstColumn = 1);
    void write(int column, int row, const Number& value, const QString& pattern = "0.00");
    // What a cell shows, with its gaps. One that is empty because its figure is missing stays apart from an
    // empty field.
    Number shown(int column, int row) const;
    // The nearest one above with that caption; -1: none.
    int findRow(const QString& caption, int above) const;

private:
    void fill(const BlockColumn::Block& block, const BlockRow& description);
    int addCopy(const GridDocument& rows);

    QSet<QPoint> m_missing;
    QHash<QPoint, int> m_gaps;
    QHash<QString, int> m_lost; // where rows with these captions would stand, had their parts been read
};
