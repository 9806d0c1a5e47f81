/*
 * Drives the window that lists companies with research, first by kind through its tabs, then by a
 * search for part of a name. Choosing a company turns the same grid into a list of the research
 * available for it. Activating a row opens the report on the desk, where its identity is checked.
 */
#include "news/research/frm_tab_sheet.h"
#include "support/screen_test.h"

#include <QLineEdit>
#include <QPushButton>
#include <QTabBar>

namespace {

class ResearchCompanies : public ScreenTest
{
};

TEST_F(ResearchCompanies, AreListedByKindAndFoundByPartOfAName)
{
    auto* window = open<TFrmTabSheet>(requestFor(6, "RESEARCH", "LIST OF COMPANIES"));
    ASSERT_TRUE(window);
    window->PageControl1->setCurrentIndex(2);
    EXPECT_EQ(window->caption(), "RESEARCH >> LIST OF COMPANIES >> Analyst Meet");
    const GridDocument& list = window->ProfGrid_AF->document();
    // A company counts once however many meetings it had, hence DISTINCT.
    EXPECT_EQ(list.rowCount() - 1,
              database().selectValue("SELECT COUNT(DISTINCT CO_CODE) FROM ANALYSTMEET").toInteger());
    emit window->ProfGrid_AF->cellActivated(0, 1);
    EXPECT_EQ(desk.activeWindow()->identity().hChild, "ANALYST MEET");
    EXPECT_EQ(desk.activeWindow()->identity().coName, list.text(0, 1));

    // Picks a company that has an AGM report, so that the row activated further down exists.
    const TRecordSet renamed = database().select("SELECT FIRST 1 CO_CODE, CO_OLDNAME FROM NEWCOMPDATA WHERE "
                                                 "CO_OLDNAME <> '' AND CO_CODE IN (SELECT CO_CODE FROM AGM)");
    // Without its first two letters and in lower case, the name is found only if the search looks
    // inside names and ignores case.
    window->txtEdit->setText(renamed.FieldAsString(1).mid(2).toLower());
    window->btnGo->click();
    EXPECT_EQ(window->cmbBox1->texts(), QStringList(renamed.FieldAsString(1)));
    choose(window->cmbBox1, renamed.FieldAsString(1));
    // The reference still points to the grid's document, which now holds other rows.
    EXPECT_EQ(list.text(0, 0), "Data Available for");
    emit window->ProfGrid_AF->cellActivated(0, list.findRow(u"AGM Report", 0));
    EXPECT_EQ(desk.activeWindow()->identity().key(),
              "COMPANY|RESEARCH|AGM REPORT|" + renamed.FieldAsString(0) + "|local");

    window->btnGo->click();
    // A lone apostrophe would end an SQL string early if it weren't escaped.
    window->txtEdit->setText("'");
    window->btnGo->click();
    EXPECT_EQ(window->cmbBox1->texts(), QStringList("D'Silva & Marlowe Chemicals Ltd"));
    // Forces a reload on reopening. The caption must name the chosen company, not the one the
    // later search found.
    window->setOutdated();
    open(requestFor(6, "RESEARCH", "LIST OF COMPANIES"));
    EXPECT_TRUE(window->caption().endsWith(renamed.FieldAsString(1))) << "whose research is still listed";
}

} // namespace
