#include "support/screen_test.h"

namespace {

class ShareholdingPattern : public ScreenTest
{
protected:
    GridWindow* open(int company, const QString& format)
    {
        return ScreenTest::open(
            requestFor(company, "SHAREHOLDING PATTERN", "SHARE HOLDING PATTERN_" + format));
    }
    static QString figures(const GridWindow* window, const QString& caption)
    {
        const GridDocument& grid = window->ProfGrid1->document();
        const int row = grid.findRow(caption, 0);
        QStringList texts;
        for (int column = 1; column < grid.colCount(); ++column) {
            if (grid.isColVisible(column))
                texts << grid.text(column, row);
        }
        return texts.join('|');
    }
};

TEST_F(ShareholdingPattern, CategoriesOpenAndClose)
{
    struct Case
    {
        const char* format;
        const char* row;
        const char* figures;
    };
    const Case cases[] = {
        {"NEW", "Public",
         "NPISUBTOT + NPSUBTOT, PPISUBTOT + PPSUBTOT, HPISUBTOT + HPSUBTOT, DPISUBTOT + DPSUBTOT FROM "
         "NEWSHPA"},
        {"NEW", "Institutions", "NPISUBTOT, PPISUBTOT, HPISUBTOT, DPISUBTOT FROM NEWSHPA"},
        {"OLD", "Public",
         "NSPUBLIC + NSEMPLOYEE + NSTRUST + NSNPDIR + NSOTHERS, "
         "NPUBLIC + NEMPLOYEE + NTRUST + NNPDIR + NOTHERS FROM HOLDINGSIND"},
        {"OLD", "Employees", "NSEMPLOYEE, NEMPLOYEE FROM HOLDINGSIND"},
    };
    for (const Case& each : cases) {
        GridWindow* window = open(6, each.format);
        const QString closed = window->document().dump();
        click(window, "Public");
        const TRecordSet stored = database().select(QString("SELECT FIRST 1 ") + each.figures +
                                                    " WHERE CO_CODE = 6 ORDER BY \"DATE\" DESC");
        QStringList expected;
        for (int i = 0; i < stored.FieldCount(); ++i)
            expected << QString::number(stored.FieldAsFloat(i), 'f', i == 1 ? 2 : 0);
        EXPECT_EQ(figures(window, each.row), expected.join('|')) << each.format << " " << each.row;
        click(window, "Public");
        EXPECT_EQ(window->document().dump(), closed);
    }
}

// A single field without a value is missing; in a sum it counts nothing.
TEST_F(ShareholdingPattern, EmptyFields)
{
    GridWindow* window = open(53, "NEW");
    click(window, "Public");
    EXPECT_EQ(figures(window, "Institutions").section('|', 2, 2), " -");
    EXPECT_EQ(figures(window, "Public").section('|', 2, 2),
              figures(window, "Non-Institutions").section('|', 2, 2));
}

TEST_F(ShareholdingPattern, ViewsDatesAndFigures)
{
    GridWindow* window = open(6, "NEW");
    EXPECT_EQ(window->pnlBottom->shownControls().join(' '), "cmbAdjustment cmbPeriod cmbTemp2 BtnGo");
    choose(window, "cmbPeriod", "Range");
    choose(window, "cmbFrom", "30/06/2026");
    choose(window, "cmbTemp2", "% of Holding");
    go(window);
    EXPECT_EQ(window->document().dump().section('\n', 0, 2),
              "Description as on\t% of Holding\n\t30/09/2026\t30/06/2026\n      Promoters\t49.00\t49.00");

    choose(window, "cmbAdjustment", "Detailed");
    go(window);
    EXPECT_EQ(window->document().dump().section('\n', 0, 3),
              "Description as on\t30/09/2026\t\t30/06/2026\n\t% of Holding\t\t% of Holding\n"
              "      Promoters\t\t49.00\t\t49.00\n         Indian Promoters\t49.00\t\t49.00");

    choose(window, "cmbTemp2", "Share Holders");
    choose(window, "cmbAdjustment", "More than 1%"); // nobody counts the holders behind a name
    go(window);
    const TRecordSet trust =
        database().select("SELECT NOOFSHARES, PERSTAKE FROM SHP1PER WHERE CO_CODE = 6 AND NAME = "
                          "'Indravanta Family Trust' AND \"DATE\" = '2026-06-30'");
    EXPECT_EQ(figures(window, "Indravanta Family Trust").section('|', 2),
              QString::number(trust.FieldAsFloat(0), 'f', 0) + "|" +
                  QString::number(trust.FieldAsFloat(1), 'f', 2));

    choose(window, "cmbTo", "31/03/2026"); // before the first date
    EXPECT_EQ(messages.texts().join('|'), "From date is less than To date");
    EXPECT_EQ(window->pnlBottom->get<ListCombo>("cmbTo")->currentText(), "30/06/2026");
    choose(window, "cmbFrom", "30/09/2026");
    go(window);
    EXPECT_EQ(messages.texts().join('|'), "From date is less than To date|No Data Found");

    choose(window, "cmbPeriod", "Latest");
    go(window);
    EXPECT_EQ(figures(window, "Indravanta Family Trust").count('|'), 1);
}

} // namespace
