/*
 * Checks how the data text of a node is cut into named parts and how nodes are found by caption or
 * by those parts. The tests share one small tree whose captions resemble each other, so that a
 * search that is too loose finds the wrong node.
 */
#include "reports/navigation/tree_nodes.h"

#include "platform/controls/nav_tree.h"
#include "reports/navigation/node_info.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

namespace {

class TreeNodes : public testing::Test
{
protected:
    // Has to be declared before the nodes, since members are initialised in that order and each
    // node is added to it.
    NavTree tree;
    QTreeWidgetItem* root = tree.add(nullptr, "News", "News");
    QTreeWidgetItem* finance = tree.add(root, "Finance", "Company||Finance");
    QTreeWidgetItem* sheets = tree.add(finance, "Balance Sheets", "COMPANY|FINANCES|BALANCE SHEETS");
    QTreeWidgetItem* sheet = tree.add(finance, "Balance Sheet", " Company | Finance | Balance Sheet");
    QTreeWidgetItem* news = tree.add(root, "News", "COMPANY|NEWS|NEWS|All of them|$00800000");
};

TEST_F(TreeNodes, PartsOfTheNodeText)
{
    EXPECT_EQ(GetNodeInfo(sheet, "module"), "COMPANY");
    EXPECT_EQ(GetNodeInfo(sheet, "Parent"), "FINANCE");
    EXPECT_EQ(GetNodeInfo(sheet, "NODE"), "BALANCE SHEET");
    EXPECT_EQ(GetNodeInfo(sheet, "DESCRIPTION"), "");
    EXPECT_EQ(GetNodeInfo(news, "DESCRIPTION"), "ALL OF THEM");
    EXPECT_EQ(GetNodeInfo(finance), "COMPANY||FINANCE");
    EXPECT_EQ(GetNodeData(finance), "Company||Finance");
    EXPECT_EQ(GetNodeInfo(root, "MODULE"), "");
    EXPECT_EQ(GetNodeInfo(root), "");
    EXPECT_EQ(GetNodeInfo(nullptr, "NODE"), "");
}

TEST_F(TreeNodes, SearchesPassTheRootAndStopAtWholeParts)
{
    // The root, number 0, is called News too but is passed over, so number 4 is found. A search
    // from 4 begins behind that node.
    EXPECT_EQ(SearchNode(" news ", tree), 4);
    EXPECT_EQ(SearchNode("news", tree, 4), -1);
    EXPECT_EQ(SearchNodebyNodeInfo("finances", tree), 2);
    EXPECT_EQ(SearchNodebyNodeInfo("balance", tree), -1);
    EXPECT_EQ(SearchNodebyNodeInfo("balance", tree, 2), 3);
    EXPECT_EQ(SearchChildNode("balance sheet", tree, 1), 2);
    EXPECT_EQ(SearchChildNode("news", tree, 1), -1);
    EXPECT_EQ(getNode("Company", "finances|Balance Sheet", tree), nullptr);
    EXPECT_EQ(getNode("Company", "finances|Balance Sheets", tree), sheets);
}

} // namespace
