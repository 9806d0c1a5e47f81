/*
 * Holds the one test that runs for each SectionFigure of the tables in other files. It opens the
 * template, finds the row from the block's caption downwards, then the column, and compares the
 * cell with the statement's result. The tables must be linked into the same program as this test.
 */
#include "templates/section_figures.h"

namespace {

// Captions stand in the first column, or beside others.
int rowOf(const GridDocument& grid, const QString& caption, int from)
{
    int row = -1;
    for (int column = 0; row < 0 && column < grid.colCount(); ++column)
        row = grid.findRow(caption, column, from);
    return row;
}

// Up to two characters are a column number: "12" gives 12. Longer text must equal a whole heading,
// the topmost match wins, and -1 means none.
int columnOf(const GridDocument& grid, const QString& heading)
{
    for (int row = 0; heading.size() > 2 && row < grid.rowCount(); ++row) {
        for (int column = 1; column < grid.colCount(); ++column) {
            if (grid.text(column, row).trimmed() == heading)
                return column;
        }
    }
    return heading.size() > 2 ? -1 : heading.toInt();
}

} // namespace

TEST_P(SectionFigures, StandUnderTheirPeriodAndName)
{
    const SectionFigure& figure = GetParam();
    const QString name = figure.name;
    auto* window =
        open(requestFor(figure.company, "CUSTOMISED SCREENS", "SCHEDULEFMT" + name + "~SCHEDULEDET" + name));
    ASSERT_TRUE(window);
    const GridDocument& grid = window->document();
    const int block = *figure.block ? grid.findRow(QString(figure.block), 0) : 0;
    ASSERT_GE(block, 0);
    const int row = rowOf(grid, figure.row, block);
    ASSERT_GE(row, 0);
    const Value expected = database().selectValue(figure.sql);
    const int column = columnOf(grid, figure.column);
    ASSERT_GE(column, 0);
    ASSERT_LT(column, grid.colCount());
    // NULL demands a cell without a number. Otherwise such a cell becomes NaN, which is near
    // nothing and fails.
    if (expected.isNull())
        EXPECT_FALSE(grid.isNumber(column, row)) << grid.text(column, row).toStdString();
    else
        EXPECT_NEAR(grid.number(column, row).value_or(qQNaN()), expected.toDouble(), 0.0051);
}
