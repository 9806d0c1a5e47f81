#include "news/archive/frm_palvo.h"
#include "news/archive/news_filter_page.h"
#include "news/archive/news_output.h"
#include "news/archive/news_page.h"
#include "platform/controls/nav_tree.h"
#include "platform/controls/search_combo.h"
#include "platform/grid/prof_grid.h"
#include "reports/navigation/tree_nodes.h"
#include "shell/commands/commands.h"
#include "shell/selector/company_selector.h"
#include "shell/trees/tree_panel.h"
#include "shell/whole_program.h"
#include "support/expected_log.h"
#include "support/wait.h"

#include <QFile>
#include <QPushButton>
#include <QTest>

namespace {

// The program stays open over night, and new data come.
class OverNight : public WholeProgram
{
protected:
    void supply(const QStringList& changes)
    {
        for (const QString& change : changes)
            session->execute(change);
        TFIBXConnection::leaveUnused({});
    }
    static QString news(const char* table, int number, const char* day)
    {
        return QString("INSERT INTO %1 (SR_NO, \"DATE\", PUBCODE, REP_TYPE) VALUES (%2, '%3', 'AB', 13)")
            .arg(table)
            .arg(number)
            .arg(day);
    }
    void press(const char* button) { form.commands().action(button)->trigger(); }
    const NewsPage* found(const QString& caption)
    {
        const auto* archive = dynamic_cast<TPalvoForm*>(form.activeWindow());
        const auto isThere = [&] {
            const NewsPage* page = archive->output->current();
            return !archive->output->isSearching() && page && page->caption == caption;
        };
        EXPECT_TRUE(archive && waitFor(isThere)) << caption.toStdString();
        return archive->output->current();
    }
};

} // namespace

TEST_F(OverNight, TheArchiveHasTheMorningsNews)
{
    const NavTree& tree = *form.trees().tvPalvo;
    press("TlBrBtnNewsClips");
    found("28-Dec-2026-ALL");
    form.trees().tvPalvo->select(tree.at(SearchNode("One week", tree)));
    const NewsPage* week = found("One week-ALL");
    emit week->GrdCaptions->click(3, 2);
    const QList<NewsItem> ticked = week->tickedItems();
    ASSERT_EQ(ticked.size(), 1);

    // Before the exchanges open there are no newer prices.
    supply({news("NEWSCODE", 900001, "2026-12-30"), news("NEWSCODE2602", 900001, "2026-12-30")});
    form.trees().tvPalvo->click(tree.currentItem());
    EXPECT_TRUE(waitFor([&] { return week->items().first().number == 900001; }));
    EXPECT_EQ(found("One week-ALL")->tickedItems(), ticked);
    EXPECT_EQ(tree.currentItem()->text(0), "One week");
    press("TlBrBtnNewsClips");
    found("30-Dec-2026-ALL");
}

TEST_F(OverNight, ASearchGoesUpToTheLatestNews)
{
    press("TlBrBtnNewsClips");
    found("28-Dec-2026-ALL");
    auto* filters = dynamic_cast<TPalvoForm*>(form.activeWindow())->filters;
    filters->setFilters({.period = "One Day"});
    supply({news("NEWSCODE", 900001, "2026-12-30"), news("NEWSCODE2602", 900001, "2026-12-30")});
    filters->findChild<QPushButton*>("bbtnShowNews")->click();
    EXPECT_EQ(found("Output1")->items().size(), 1);
}

TEST_F(OverNight, TreesAndListsHaveWhatIsNew)
{
    const NavTree &reports = *form.trees().Sector_TreeView, &events = *form.trees().tvCorporateAction;
    const auto isThere = [&] {
        SearchCombo* companies = form.selector().ComboBox1; // before another package fills it anew
        companies->lineEdit()->selectAll();
        QTest::keyClicks(companies, "Newcomer");
        const bool isListed = companies->texts().contains("Newcomer Ltd");
        press("TBrBtnTPCIS");
        emit form.trees().pageChosen("CorporateActionSheet");
        return QList<bool>{isListed, SearchNode("Jan - 2027", reports) > 0,
                           SearchNode("Newcomer Ltd", events) > 0};
    };
    EXPECT_EQ(isThere(), QList<bool>({false, false, false}));
    press("TbrBtnTPCComp");
    form.selector().ComboBox1->showPopup();
    supply({news("NEWSCODE2602", 900001, "2027-01-01"),
            "INSERT INTO MASTER (CO_CODE, CO_NAME) VALUES (900001, 'Newcomer Ltd')",
            "INSERT INTO NEWCOMPDATA (CO_CODE, CO_LNAME) VALUES (900001, 'Newcomer Limited')",
            "INSERT INTO CORPORATEACTIONS (COCODE, NEWSDATE) VALUES (900001, '2026-12-30')",
            "UPDATE EPRICEZELVAR SET EPRICE = 'of the next day'"});
    EXPECT_EQ(isThere(), QList<bool>({true, true, true}));
}

TEST_F(OverNight, WhatWasOpenedWithoutTheDatabaseIsThereOnceItIsBack)
{
    const TreePanel& trees = form.trees();
    const QString file = g_DataPath + "QJDATANEW.gdb";
    const auto visit = [&] {
        for (const char* page : {"MyBooksSheet", "CustomScreenerSheet", "CorporateActionSheet"})
            emit form.trees().pageChosen(page);
        press("TBrBtnTPCTP");
    };
    TFIBXConnection::leaveUnused({});
    ASSERT_TRUE(QFile::rename(file, file + ".copying"));
    {
        const ExpectedLog missing("was not found");
        visit();
    }
    EXPECT_EQ(g_PackageId, "1");
    EXPECT_TRUE(form.commands().action("TbrBtnTPCComp")->isChecked());
    ASSERT_TRUE(QFile::rename(file + ".copying", file));
    visit();
    EXPECT_EQ(g_PackageId, "7");
    for (const NavTree* tree :
         {trees.TvwMyBooks, trees.TvCustomScr, trees.tvCorporateAction, trees.transfertree})
        EXPECT_GT(tree->nodes().size(), 1) << tree->objectName().toStdString();
    press("TbrBtnTPCComp");
}
