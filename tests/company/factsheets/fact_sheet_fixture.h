#pragma once

#include "support/screen_test.h"

class FactSheets : public ScreenTest
{
protected:
    // "KIND|code|name", as the company list has it, and a node of the fact sheets.
    GridWindow* sheet(const QString& group, const QString& node = "ACTUAL")
    {
        const QStringList parts = group.split('|');
        desk.selected = {parts[0], parts[1], parts.value(2, parts[1])};
        return open(requestFrom("FACT SHEET|FACT SHEET|" + node + "|" + desk.selected.code + "|" +
                                desk.selected.name + "|FACT SHEET|" + node));
    }
    GridWindow* front() const { return dynamic_cast<GridWindow*>(desk.activeWindow()); }

    // The figure of a row in the column of a field.
    static QString figure(GridWindow* window, const QString& name, const QString& field)
    {
        const GridDocument& grid = window->document();
        const int row = grid.findRow(name, 0);
        for (int col = 0; col < grid.colCount(); ++col) {
            if (grid.colData(col).field == field)
                return row < 0 ? "no row" : grid.text(col, row);
        }
        return "no column";
    }
    static QString value(const QString& sql)
    {
        const Value value = database().selectValue(sql);
        return value.isNull() ? QString() : QString::number(value.toDouble(), 'f', 2);
    }
};
