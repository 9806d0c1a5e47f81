#pragma once

#include "finance/finance_fixture.h"

// Screens of industries, houses and peer sets.
class GroupScreens : public FinanceScreens
{
protected:
    TFrmBsPL* openGroup(const QString& module, const QString& code, const QString& screen,
                        const QVariantMap& options = {}, const QString& parent = "FINANCE")
    {
        ScreenRequest request;
        request.module = module;
        request.hParent = request.dParent = parent;
        request.hChild = request.dChild = screen;
        request.code = code;
        request.coName = "Group";
        request.options = options;
        return open(request);
    }

    // The column with this text in the first line; that of a name over several is its first.
    static int columnOf(const TFrmBsPL* window, const QString& heading)
    {
        const GridDocument& grid = window->ProfGrid1->document();
        for (int col = 1; col < grid.colCount(); ++col) {
            if (grid.text(col, 0) == heading)
                return col;
        }
        return -1;
    }
    static QString cell(const TFrmBsPL* window, const QString& caption, const QString& heading)
    {
        const GridDocument& grid = window->ProfGrid1->document();
        return grid.text(columnOf(window, heading), grid.findRow(caption, 0));
    }
    static QStringList headings(const TFrmBsPL* window)
    {
        QStringList texts;
        const GridDocument& grid = window->ProfGrid1->document();
        for (int col = 1; col < grid.colCount(); ++col)
            texts << grid.text(col, 0);
        return texts;
    }
};
