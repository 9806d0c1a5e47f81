#pragma once

#include "sector/transfer/screen_links.h"
#include "sector/transfer/window/frm_tp.h"
#include "support/screen_test.h"

#include <QLineEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QToolButton>

// Lists of the transfer pricer, opened and walked through as a user does it.
class TransferScreens : public ScreenTest
{
protected:
    GridWindow* follow(const ScreenLink& step)
    {
        desk.present(desk.run(step.routine, step.request));
        return front();
    }
    GridWindow* front() const { return dynamic_cast<GridWindow*>(desk.activeWindow()); }

    bool shows(const QString& text, int column) const
    {
        return front()->document().findRow(text, column) >= 0;
    }

    // Clicks the cell with this text, wherever it stands, if it leads anywhere.
    void clickText(const QString& text, int skip = 0)
    {
        const GridDocument& grid = front()->document();
        for (int row = 0; row < grid.rowCount(); ++row) {
            for (int column = 0; column < grid.colCount(); ++column) {
                if (grid.text(column, row).trimmed() != text || !grid.value(column, row).isValid() ||
                    skip-- > 0)
                    continue;
                return clickCell(front(), column, row);
            }
        }
        ADD_FAILURE() << "No link " << text.toStdString() << " in\n" << textOf(*front()).toStdString();
    }
    void tick(const QString& company)
    {
        GridDocument& grid = front()->document();
        const int row = grid.findRow(company, 1);
        ASSERT_GE(row, 0) << company.toStdString();
        grid.setCheck(0, row, CellCheck::Ticked);
    }
    // Texts of a row from its first to its last shown cell.
    static QStringList rowOf(const GridWindow* window, const QString& caption, int column = 0)
    {
        const GridDocument& grid = const_cast<GridWindow*>(window)->document();
        const int row = grid.findRow(caption, column);
        QStringList texts;
        for (int i = 0; row >= 0 && i < grid.colCount(); ++i)
            texts << grid.text(i, row).trimmed();
        return texts;
    }
};
