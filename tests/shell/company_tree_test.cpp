#include "shell/trees/company_tree.h"

#include "platform/controls/list_combo.h"
#include "platform/controls/nav_tree.h"
#include "reports/navigation/node_info.h"
#include "reports/navigation/query_class_tree.h"
#include "reports/navigation/tree_nodes.h"
#include "support/fake_desk.h"
#include "support/fakes.h"
#include "support/print_text.h"
#include "support/session_test.h"

#include <gtest/gtest.h>

#include <QTest>

namespace {

const ScreenNode TreeNodes[] = {
    {"", "USER TEMPLATES|COMMON TEMPLATES", "", "RunTemplate"},
    {"", "", "FACT SHEET", "ShowFactSheet_Modulewise"},
    {"", "FACT SHEET", "", "ShowFactSheet_Modulewise"},
    {"", "FINANCE|RATIOS|RESULTS|QUARTERLY|HALF YEARLY|FULL YEARLY", "", "ShowFinanceScreen"},
};

// Its company list has no kinds but these, as the real one.
class ListDesk : public FakeDesk
{
public:
    CompanyTree* tree = nullptr;

    ListDesk()
    {
        for (const char* routine : {"ShowFinanceScreen", "ShowFactSheet_Modulewise", "RunTemplate"})
            registry.add(routine, [](const ScreenRequest&, Desk&) { return ScreenResult::nothing(); });
        registry.add({"", TreeNodes});
    }
    void setDefaultComboMode(const QString& module) override
    {
        if (QStringList{"COMPANY", "INDUSTRY", "HOUSE", "PEERSET", "ACTIVE SET"}.contains(module))
            selected = {module, {}, {}};
    }
    void SelectCompany(const Selection& company) override
    {
        selected = company;
        if (tree && current)
            tree->TreeView1Change(current()); // the list opens the screen of the tree for its new entry
    }
    std::function<QTreeWidgetItem*()> current;
};

class TestCompanyTree : public SessionTest
{
protected:
    TestCompanyTree()
    {
        desk.selected = {"COMPANY", "6", "Indravanta"};
        desk.tree = &companyTree;
        desk.current = [this] { return tree.currentItem(); };
        companyTree.loadDefault();
    }

    // What is asked for when the node is chosen, or the message.
    QStringList choose(const QString& module, const QString& rest)
    {
        const FakeMessages messages;
        desk.opened.clear();
        EXPECT_TRUE(tree.select(getNode(module, rest, tree))) << rest.toStdString();
        QStringList seen;
        for (const ScreenRequest& request : desk.opened)
            seen << request.title();
        return seen + messages.texts();
    }

    ListDesk desk;
    NavTree tree;
    ListCombo names;
    CompanyTree companyTree{desk, tree, names};
};

TEST_F(TestCompanyTree, NodesOpenForTheChosenCompany)
{
    EXPECT_EQ(
        choose("COMPANY", "FINANCE|BALANCE SHEET"),
        QStringList("COMPANY|FINANCE|BALANCE SHEET|Indravanta Electricals Limited|6|FINANCE|BALANCE SHEET|"));
    EXPECT_EQ(choose("COMPANY", "|FINANCE"), QStringList()); // a folder
}

TEST_F(TestCompanyTree, FoldersStayOpenWhenATreeIsChosenAgain)
{
    choose("COMPANY", "FINANCE|CASH FLOW");
    names.show();
    names.showPopup();
    QTest::keyClick(names.view(), Qt::Key_Return);
    EXPECT_EQ(tree.currentItem(), getNode("COMPANY", "FINANCE|CASH FLOW", tree));
    EXPECT_TRUE(tree.currentItem()->parent()->isExpanded());
}

TEST_F(TestCompanyTree, CompanyListFollowsTheKindOfTheNode)
{
    companyTree.follow(desk.selected);
    const QString industry = "6-Electrical Equipment - Transformers & Switchgear|6-00000141";
    EXPECT_EQ(choose("INDUSTRY", "FINANCE|CASH FLOW"),
              QStringList("INDUSTRY|FINANCE|CASH FLOW|" + industry + "|FINANCE|CASH FLOW|"));
    EXPECT_EQ(desk.selected.module, "INDUSTRY");

    // Back to where the user came from.
    EXPECT_EQ(choose("COMPANY", "FINANCE|CASH FLOW"),
              QStringList("COMPANY|FINANCE|CASH FLOW|Indravanta Electricals Limited|6|FINANCE|CASH FLOW|"));

    EXPECT_EQ(choose("PEERSET", "FINANCE|CASH FLOW"), QStringList("Please Select a Peerset"));
    EXPECT_EQ(desk.selected.module, "PEERSET");

    desk.selected = {"ACTIVE SET", "11", "Neeladhvani"};
    choose("COMPANY", "FINANCE|CASH FLOW");
    EXPECT_EQ(desk.selected.module, "ACTIVE SET");
    EXPECT_EQ(desk.opened.value(0).code, "11");
}

TEST_F(TestCompanyTree, WithoutACompanyOrWithAWholeGroupItSaysWhatIsMissing)
{
    desk.selected = {"COMPANY", {}, {}};
    EXPECT_EQ(choose("COMPANY", "FINANCE|CASH FLOW"), QStringList("Please Select a Company"));
    desk.selected = {"INDUSTRY", "1-999999", "All"};
    EXPECT_EQ(choose("INDUSTRY", "FINANCE|CASH FLOW"), QStringList("CASH FLOW available only for 6th level"));
    EXPECT_EQ(choose("INDUSTRY", "GENERAL|FACT SHEET").size(), 1);
    EXPECT_EQ(desk.opened.size(), 1);
    desk.selected = {"HOUSE", "3-7", "Group"};
    EXPECT_EQ(choose("HOUSE", "FINANCE|CASH FLOW"), QStringList("CASH FLOW available only for 4th level"));
}

TEST_F(TestCompanyTree, ClickOpensOnceAndAgain)
{
    tree.resize(400, 600);
    tree.show();
    QTreeWidgetItem* node = getNode("COMPANY", "FINANCE|BALANCE SHEET", tree);
    tree.scrollToItem(node);
    const QPoint place = tree.visualItemRect(node).center();
    QTest::mouseClick(tree.viewport(), Qt::LeftButton, {}, place);
    EXPECT_EQ(desk.opened.size(), 1);
    QTest::mouseClick(tree.viewport(), Qt::LeftButton, {}, place);
    EXPECT_EQ(desk.opened.size(), 2);
    QTest::keyClick(&tree, Qt::Key_Return);
    EXPECT_EQ(desk.opened.size(), 3);
    QTest::mouseClick(tree.viewport(), Qt::LeftButton, {}, place); // and once more for a double click
    QTest::mouseDClick(tree.viewport(), Qt::LeftButton, {}, place);
    QTest::mouseRelease(tree.viewport(), Qt::LeftButton, {}, place);
    EXPECT_EQ(desk.opened.size(), 4);
    node->setDisabled(true);
    QTest::mouseClick(tree.viewport(), Qt::LeftButton, {}, place);
    EXPECT_EQ(desk.opened.size(), 4);
}

TEST_F(TestCompanyTree, OwnTreeInPlaceOfTheSystemTree)
{
    companyTree.loadDefault();
    EXPECT_EQ(names.texts(), QStringList({"System", "Results Season"}));
    EXPECT_EQ(names.currentText(), "System");

    names.selectText("Results Season");
    emit names.chosen(names.index());
    EXPECT_EQ(tree.nodes().size(), 8);
    EXPECT_EQ(
        choose("COMPANY", "FINANCE|BALANCE SHEET"),
        QStringList("COMPANY|FINANCE|BALANCE SHEET|Indravanta Electricals Limited|6|COMPANY|BALANCE SHEET|"));
    companyTree.setTreeView("COMPANY", "SHARE PRICE", "CHART"); // which it lacks
    EXPECT_EQ(desk.opened.last().hChild + desk.opened.last().code, "CHART6");
}

TEST_F(TestCompanyTree, TemplatesStandInTheirFolders)
{
    TestSession& database = *session();
    for (const char* table : {"SCREENERFOLDERS", "TEMPLATES", "COMMONTEMPLATES"})
        database->execute("DELETE FROM " + QString(table));
    database->execute("INSERT INTO SCREENERFOLDERS VALUES ('ANALYST', 'Banks', 'Lenders', 'User Templates')");
    database->execute("INSERT INTO SCREENERFOLDERS VALUES ('ADMIN', 'Other', 'Other', 'User Templates')");
    for (const char* values :
         {"'ANALYST', 'Npa', 'Banks '", "'ADMIN', 'Not mine', 'Banks'", "'ANALYST', 'Sales', 'General'",
          "'ANALYST', 'Lost', 'Gone'", "'ANALYST', 'Sales', 'Banks'"})
        database->execute("INSERT INTO TEMPLATES (USERID, TMPLNAME, FOLDERNAME) VALUES (" + QString(values) +
                          ")");
    database->execute(
        "INSERT INTO COMMONTEMPLATES (USERID, TMPLNAME, FOLDERNAME) VALUES ('ADMIN', 'Ours', 'General')");
    companyTree.loadDefault();
    QStringList captions;
    for (int i = tree.indexOf(getNode("COMPANY", "|TEMPLATES", tree)) + 1;
         !tree.at(i)->text(0).startsWith("Custom"); ++i)
        captions << tree.at(i)->text(0);
    EXPECT_EQ(captions, QStringList({"USER TEMPLATES", "General", "Lost", "Sales", "Lenders", "Npa", "Sales",
                                     "COMMON TEMPLATES", "General", "Ours"}));
    EXPECT_EQ(choose("COMPANY", "USER TEMPLATES|Npa"),
              QStringList("COMPANY|USER TEMPLATES|NPA|Indravanta Electricals Limited|6|LENDERS|NPA|"));
    for (const char* folder : {"LENDERS", "GENERAL"}) {
        ScreenRequest sales = requestOf(getNode("COMPANY", "USER TEMPLATES|Sales", tree));
        sales.dParent = folder;
        EXPECT_EQ(requestOf(nodeOf(sales, tree)).dParent, folder);
    }
}

TEST_F(TestCompanyTree, ClassesOfPredefinedQueries)
{
    (*session())->execute("INSERT INTO PREDEFCLASS (CLASS, ACTIVE, \"ORDER\") VALUES ('Empty', 'T', 0)");
    QStringList asked;
    desk.registry.add("TfrmPreDefQueries.TvClassificationClick", [&](const ScreenRequest& request, Desk&) {
        asked << request.hChild;
        return ScreenResult::nothing();
    });
    NavTree classes;
    QueryClassTree queries(desk, classes);
    queries.FillCustomScreenerTree();
    queries.FillCustomScreenerTree();
    for (QTreeWidgetItem* node : classes.nodes())
        classes.select(node);
    EXPECT_EQ(asked, QStringList({"Value for Money", "Growth", "Financial Strength"}));
}

TEST_F(TestCompanyTree, ScreensAreSelectedFromOutside)
{
    companyTree.setTreeView("company", "Finance", "Cash Flow");
    EXPECT_EQ(desk.opened.size(), 1);
    companyTree.setTreeView("PEERSET", "FINANCE", "CASH FLOW");
    EXPECT_EQ(desk.opened.size(), 1);

    companyTree.expandCollapse("HOUSE");
    const QTreeWidgetItem* root = tree.topLevelItem(0);
    for (int i = 0; i < root->childCount(); ++i)
        EXPECT_EQ(root->child(i)->isExpanded(), root->child(i)->text(0) == "HOUSE");
    EXPECT_EQ(desk.opened.size(), 1); // marks the branch, opens nothing
}

} // namespace
