#pragma once

#include "support/screen_test.h"

// Where a figure stands in a report, and the statement that gives it.
struct SectionFigure
{
    const char* name; // of the template
    int company;
    const char* block; // the caption that it stands below; empty: the first of all
    const char* row;
    const char* column; // its period, as a heading shows it, or its number
    const char* sql;
};

inline void PrintTo(const SectionFigure& figure, std::ostream* out)
{
    *out << figure.name << " " << figure.company << ": " << figure.block << ", " << figure.row << ", "
         << figure.column;
}

class SectionFigures : public ScreenTest, public testing::WithParamInterface<SectionFigure>
{
protected:
    void expectFigure()
    {
        const SectionFigure& figure = GetParam();
        const QString name = figure.name;
        auto* window = open(
            requestFor(figure.company, "CUSTOMISED SCREENS", "SCHEDULEFMT" + name + "~SCHEDULEDET" + name));
        ASSERT_TRUE(window);
        const GridDocument& grid = window->document();
        const int block = *figure.block ? grid.findRow(QString(figure.block), 0) : 0;
        ASSERT_GE(block, 0);
        const int row = rowOf(grid, figure.row, block);
        ASSERT_GE(row, 0);
        const Value expected = database().selectValue(figure.sql);
        const int column = columnOf(grid, figure.column);
        ASSERT_GE(column, 0);
        if (expected.isNull())
            EXPECT_FALSE(grid.isNumber(column, row)) << grid.text(column, row).toStdString();
        else
            EXPECT_NEAR(grid.number(column, row).value_or(qQNaN()), expected.toDouble(), 0.0051);
    }

private:
    // Captions stand in the first column, or beside others.
    static int rowOf(const GridDocument& grid, const QString& caption, int from)
    {
        int row = -1;
        for (int column = 0; row < 0 && column < grid.colCount(); ++column)
            row = grid.findRow(caption, column, from);
        return row;
    }

    static int columnOf(const GridDocument& grid, const QString& heading)
    {
        for (int row = 0; heading.size() > 2 && row < grid.rowCount(); ++row) {
            for (int column = 1; column < grid.colCount(); ++column) {
                if (grid.text(column, row).trimmed() == heading)
                    return column;
            }
        }
        return heading.size() > 2 ? -1 : heading.toInt();
    }
};
