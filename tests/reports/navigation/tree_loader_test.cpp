/*
 * Checks the navigation trees that the loader builds from database tables, by printing a tree as
 * indented text and comparing it with the text expected. One database is filled before the first
 * test and shared by the whole suite, so a test must leave its rows as they were. The fixture
 * points the session globals at it before each test and clears them afterwards. Good rows are
 * mixed with rows that are inactive or name a parent that does not exist, so the expected text
 * proves both what is placed where and what is dropped.
 */
#include "reports/navigation/tree_loader.h"

#include "core/session/session.h"
#include "platform/controls/nav_tree.h"
#include "reports/navigation/custom_trees.h"
#include "reports/navigation/node_info.h"
#include "support/database/test_database.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

namespace {

// Goes down by recursion, two spaces deeper for each level, so a wrong parent, a wrong order or
// wrong node data all show up as a difference in one text. The node must not be null.
QString outline(const QTreeWidgetItem* node, const QString& indent = {})
{
    QString text = indent + node->text(0) + " [" + GetNodeData(node) + "]\n";
    for (int i = 0; i < node->childCount(); ++i)
        text += outline(node->child(i), indent + "  ");
    return text;
}

// Two modules and some rows that lead nowhere.
class Trees : public testing::Test
{
protected:
    // The inserts name no columns, so each value list has to follow the column order of its CREATE
    // TABLE.
    static void SetUpTestSuite()
    {
        database() = std::make_unique<TestDatabase>(QStringList{
            "CREATE TABLE TREEMODULES (TREEMODNAME VARCHAR(30), ACTIVE CHAR(1), TREEQRY VARCHAR(500))",
            "CREATE TABLE COMPANYPARENTTREE (NODENAME VARCHAR(30), DISPLAYNODETEXT VARCHAR(30), NODE_ORDER "
            "INTEGER, "
            "ACTIVE CHAR(1))",
            "CREATE TABLE HOUSEPARENTTREE (NODENAME VARCHAR(30), DISPLAYNODETEXT VARCHAR(30), NODE_ORDER "
            "INTEGER, "
            "ACTIVE CHAR(1))",
            "CREATE TABLE SCREENS (PLACE INTEGER, NAME VARCHAR(30), CAPTION VARCHAR(30), INFO VARCHAR(10), "
            "PARENT VARCHAR(30), EXCEL CHAR(1))",
            "CREATE TABLE BULLETINPARENTTREE (PARENT_ID INTEGER, NODENAME VARCHAR(30), DISPLAYNODETEXT "
            "VARCHAR(30), "
            "NODE_ORDER INTEGER, ACTIVE CHAR(1))",
            "CREATE TABLE BULLETINCHILDTREE (PARENT_ID INTEGER, CHILDNAME VARCHAR(30), DISPLAYCHILDTEXT "
            "VARCHAR(30), "
            "CHILD_INFO VARCHAR(10), PARENT VARCHAR(30), NODE_ORDER INTEGER, ACTIVE CHAR(1))",
            "CREATE TABLE CUSTOMSCREENSTREE (FORMODULE VARCHAR(30), DISPLAYNAME VARCHAR(30), SCREENERID "
            "VARCHAR(30), "
            "ORDERID INTEGER, ACTIVE CHAR(1))",
            // Its columns go by their place.
            "CREATE TABLE CUSTOMSAVETREE (A VARCHAR(30), B VARCHAR(30), C VARCHAR(30), D VARCHAR(30), "
            "ACTIVE CHAR(1))",
            "CREATE TABLE CUSTOMTREEMAS (TREEID INTEGER, TREENAME VARCHAR(30), USERID VARCHAR(30), "
            "\"DEFAULT\" CHAR(1))",
            "CREATE TABLE CUSTOMTREEDETAILS (TREEID INTEGER, NODENAME VARCHAR(30), NODE_ORDER INTEGER, "
            "HAS_CHILD CHAR(1), PARENT VARCHAR(30), ORIGINFO VARCHAR(90))"});
        // A row is pasted into the statement as it stands. It brings its own quotes, and a quote
        // inside a text is doubled: '''' within a query text reaches the table as ''.
        const auto add = [](const char* table, const QStringList& rows) {
            for (const QString& row : rows)
                (*database())->execute("INSERT INTO " + QString(table) + " VALUES (" + row + ")");
        };
        // The second value of a module's query is matched with NODE_ORDER in the module's parent
        // table: Cash Flow has PLACE 2 and lands under Finance, order 2. House selects a constant
        // 0 instead of its PLACE 10, because its one node has order 0. Gone is inactive and must
        // not appear.
        add("TREEMODULES",
            {"'Company', 'T', 'SELECT '''', PLACE, NAME, CAPTION, INFO, PARENT FROM SCREENS WHERE "
             "PLACE < 10 SavePrintOptions'",
             "'Gone', 'F', 'SELECT 1 FROM SCREENS'",
             "'House', 'T', 'SELECT '''', 0, NAME, CAPTION, INFO, PARENT FROM SCREENS WHERE PLACE = 10'"});
        // Order 1 becomes the module's own node, the others folders below it. Old is inactive, so
        // order 3 leads nowhere. The folder for customised screens has the largest 32-bit integer,
        // which keeps it last.
        add("COMPANYPARENTTREE",
            {"'COMPANY', 'COMPANY', 1, 'T'", "'FINANCE', 'Finance', 2, 'T'", "'OLD', 'Old', 3, 'F'",
             "'SHARE PRICE', 'Share Price', 5, 'T'", "'CUSTOMISED SCREENS', 'Own', 2147483647, 'T'"});
        add("HOUSEPARENTTREE", {"'HOUSE', 'HOUSE', 0, 'T'"});
        // PARENT hangs a screen below another one, as Bombay below Moving and Moving below
        // Averages, while -1 hangs it on the folder itself. Both Lost rows must vanish, one for
        // its unknown parent, the other because PLACE 3 fits only the inactive folder. Chart is
        // the one row with EXCEL F.
        add("SCREENS",
            {"2, 'CASH FLOW', 'Cash Flow', '-1', '-1', 'T'",
             "5, 'AVERAGES', 'Averages', 'HAS_CHILD', '-1', 'T'",
             "5, 'MOVING', 'Moving', 'HAS_CHILD', 'Averages', 'T'", "5, 'BSE', 'Bombay', '-1', 'MOVING', 'T'",
             "5, 'CHART', 'Chart', '-1', '-1', 'F'", "5, 'LOST', 'Lost', '-1', 'NO SUCH FOLDER', 'T'",
             "3, 'LOST', 'Lost', '-1', '-1', 'T'", "10, 'NEWS', 'News', '-1', '-1', 'T'"});
        add("BULLETINPARENTTREE",
            {"1, 'CORP', 'Corporate Action', 0, 'T'", "2, 'FACT SHEET', 'Fact Sheet', 1, 'T'"});
        // PARENT_ID ties a bulletin to its heading, so Bonus goes under Corporate Action and
        // Actual under Fact Sheet.
        add("BULLETINCHILDTREE",
            {"1, 'BONUS', 'Bonus', '-1', '-1', 1, 'T'", "2, 'ACTUAL', 'Actual', '-1', '-1', 1, 'T'"});
        // Banks goes into the folder for customised screens. The house module has no such folder,
        // so its row is dropped.
        add("CUSTOMSCREENSTREE",
            {"'COMPANY', 'Banks', 'BANKS~', 1, 'T'", "'HOUSE', 'No group', 'X', 1, 'T'"});
        // Expected only in the tree for Excel, below Moving. The module is in small letters to
        // show that case does not matter.
        add("CUSTOMSAVETREE", {"'company', 'Moving', '@bombay', 'Bombay with chart', 'T'"});
        // Two users own a tree called Mine, so a name identifies a tree only together with its
        // user.
        add("CUSTOMTREEMAS", {"1, 'Mine', 'RAM', 'T'", "2, 'Another', 'RAM', 'F'", "3, 'Mine', 'SITA', 'T'"});
        // Parents are given by name, which is not unique: Cash Flow, order 2, belongs to the Daily
        // of order 1, and News, order 6, to the Daily of order 5. A child thus goes to the nearest
        // folder of that name before it. No row makes the parent of Lost, so it is left out.
        add("CUSTOMTREEDETAILS",
            {"1, 'Company', 0, 'T', 'Program', 'Company'", "1, 'Daily', 1, 'T', 'COMPANY', 'Daily'",
             "1, 'Cash Flow', 2, 'F', 'Daily', 'COMPANY|FINANCE|CASH FLOW'",
             "1, 'Lost', 3, 'F', 'Nowhere', 'COMPANY|FINANCE|LOST'", "1, 'House', 4, 'T', 'Program', 'House'",
             "1, 'Daily', 5, 'T', 'HOUSE', 'Daily'", "1, 'News', 6, 'F', 'Daily', 'HOUSE|HOUSE|NEWS'",
             "3, 'Company', 0, 'T', 'Program', 'Company'"});
    }
    static void TearDownTestSuite() { database().reset(); }
    // A static inside a function, so that the static set-up and the fixture objects reach the same
    // pointer. It is null until the set-up has run and again after the tear-down.
    static std::unique_ptr<TestDatabase>& database()
    {
        static std::unique_ptr<TestDatabase> made;
        return made;
    }

    // The caption becomes the text of the root. The top rows of the saved tree name it as their
    // parent, so it has to agree with them.
    Trees()
    {
        g_Connection = &database()->connection();
        g_MsgCaption = "Program";
        g_UserId = "RAM";
    }
    ~Trees() override
    {
        g_Connection = nullptr;
        g_Session = {};
    }

    NavTree tree;
};

TEST_F(Trees, SystemTreeFollowsTheTables)
{
    // The second round proves that MakeTree replaces what the tree held; adding to it would leave
    // a second root.
    for (int time = 0; time < 2; ++time) {
        MakeTree("System", tree);
        // Node data reads module, parent, node. A screen has its folder or parent screen in the
        // middle, as in COMPANY|AVERAGES|MOVING; a folder below the module leaves the middle
        // empty.
        EXPECT_EQ(outline(tree.topLevelItem(0)), "Program [Program]\n"
                                                 "  COMPANY [COMPANY|QUORINDALE|COMPANY]\n"
                                                 "    Finance [COMPANY||FINANCE]\n"
                                                 "      Cash Flow [COMPANY|FINANCE|CASH FLOW]\n"
                                                 "    Share Price [COMPANY||SHARE PRICE]\n"
                                                 "      Averages [COMPANY|SHARE PRICE|AVERAGES]\n"
                                                 "        Moving [COMPANY|AVERAGES|MOVING]\n"
                                                 "          Bombay [COMPANY|MOVING|BSE]\n"
                                                 "      Chart [COMPANY|SHARE PRICE|CHART]\n"
                                                 "    Own [COMPANY||CUSTOMISED SCREENS]\n"
                                                 "      Banks [COMPANY|CUSTOMISED SCREENS|BANKS~]\n"
                                                 "  HOUSE [HOUSE|QUORINDALE|HOUSE]\n"
                                                 "    News [HOUSE|HOUSE|NEWS]\n"
                                                 "  Corporate Action [CORPORATE ACTION|QUORINDALE|CORP]\n"
                                                 "    Bonus [CORPORATE ACTION|CORP|BONUS]\n"
                                                 "  Fact Sheet [FACT SHEET|QUORINDALE|FACT SHEET]\n"
                                                 "    Actual [FACT SHEET|FACT SHEET|ACTUAL]\n");
    }
    EXPECT_EQ(tree.topLevelItemCount(), 1);
}

TEST_F(Trees, TreeForExcelHasOnlyWhatCanBeSaved)
{
    QTreeWidgetItem* root = tree.add(nullptr, "Save");
    // Loads one module below a node that is already there. Chart and Banks are missing compared
    // with the full tree, and the folder Own stays although nothing is left in it.
    LoadSysTree(root, tree, "Company", SaveOption::Excel);
    EXPECT_EQ(outline(root), "Save []\n"
                             "  COMPANY [COMPANY|QUORINDALE|COMPANY]\n"
                             "    Finance [COMPANY|Company|FINANCE]\n"
                             "      Cash Flow [COMPANY|FINANCE|CASH FLOW]\n"
                             "    Share Price [COMPANY|Company|SHARE PRICE]\n"
                             "      Averages [COMPANY|SHARE PRICE|AVERAGES]\n"
                             "        Moving [COMPANY|AVERAGES|MOVING]\n"
                             "          Bombay [COMPANY|MOVING|BSE]\n"
                             "          Bombay with chart [COMPANY|MOVING|@BOMBAY]\n"
                             "    Own [COMPANY|Company|CUSTOMISED SCREENS]\n");
}

TEST_F(Trees, UsersHaveTreesOfTheirOwn)
{
    const TreeNames names = GetDefaultTree();
    // System comes first without a row of its own, then the user's trees by name and not by id, as
    // Another has id 2 and Mine id 1. The row with DEFAULT T gives the chosen one.
    EXPECT_EQ(names.all, QStringList({"System", "Another", "Mine"}));
    EXPECT_EQ(names.chosen, "Mine");

    // Folders of one name: each screen stays in its own.
    MakeTree("mine", tree);
    EXPECT_EQ(outline(tree.topLevelItem(0)), "Program [Program]\n"
                                             "  Company [Company]\n"
                                             "    Daily [Daily]\n"
                                             "      Cash Flow [COMPANY|FINANCE|CASH FLOW]\n"
                                             "  House [House]\n"
                                             "    Daily [Daily]\n"
                                             "      News [HOUSE|HOUSE|NEWS]\n");
    // A name without a tree still clears the old content and leaves the bare root.
    MakeTree("Deleted meanwhile", tree);
    EXPECT_EQ(outline(tree.topLevelItem(0)), "Program [Program]\n");
}

} // namespace
