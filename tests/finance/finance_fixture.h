#pragma once

#include "finance/statements/statement_choices.h"
#include "reports/windows/frm_bs_pl.h"
#include "support/screen_test.h"

// Screens of the finance nodes, with the choices of a new user.
class FinanceScreens : public ScreenTest
{
protected:
    FinanceScreens()
    {
        FinanceDetailMode = FinanceAnnualMode = FinanceViewMode = FinanceBaseYear = QString();
    }

    static ScreenRequest requestFor(int company, const QString& screen)
    {
        return ScreenTest::requestFor(company, "FINANCE", screen);
    }
    TFrmBsPL* open(int company, const QString& screen, const QVariantMap& options = {})
    {
        ScreenRequest request = requestFor(company, screen);
        request.options = options;
        return open(request);
    }
    TFrmBsPL* open(const ScreenRequest& request) { return ScreenTest::open<TFrmBsPL>(request); }
    // A screen below any node, in whatever window it has.
    GridWindow* openBelow(const QString& parent, const QString& screen, int company,
                          const QVariantMap& options = {})
    {
        return ScreenTest::open<GridWindow>(ScreenTest::requestFor(company, parent, screen, options));
    }

    // What a user reads, without lines between rows; as one text, so that a failure shows what differs.
    static std::string plain(const GridWindow* window)
    {
        QStringList lines;
        for (QString line : window->ProfGrid1->document().dump().split('\n')) {
            while (line.endsWith('\t'))
                line.chop(1);
            if (!line.isEmpty())
                lines << line;
        }
        return lines.join('\n').toStdString();
    }
    // One row of it.
    static QString figures(const GridWindow* window, const QString& caption)
    {
        const GridDocument& grid = window->ProfGrid1->document();
        QStringList texts;
        for (int col = 1; col < grid.colCount(); ++col)
            texts << grid.text(col, grid.findRow(caption, 0));
        return texts.join(' ');
    }
};
