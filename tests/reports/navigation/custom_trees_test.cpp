#include "reports/navigation/custom_trees.h"

#include "platform/controls/nav_tree.h"
#include "reports/navigation/node_info.h"
#include "reports/navigation/tree_loader.h"
#include "support/database/test_session.h"
#include "support/expected_log.h"

#include <gtest/gtest.h>

namespace {

QString outline(const QTreeWidgetItem& folder)
{
    QString text;
    for (int i = 0; i < folder.childCount(); ++i)
        text += folder.child(i)->text(0) + '[' + GetNodeData(folder.child(i)) + "](" +
                outline(*folder.child(i)) + ')';
    return text;
}

class CustomTrees : public testing::Test
{
protected:
    QTreeWidgetItem* add(QTreeWidgetItem& folder, const QString& caption)
    {
        auto* node = new QTreeWidgetItem(&folder, {caption});
        AssignInfo(node, caption);
        return node;
    }

    TestSession session;
    QTreeWidgetItem company, industry, house;
};

TEST_F(CustomTrees, ComeBackAsTheyWereSaved)
{
    NavTree system;
    LoadSysTree(nullptr, system, "Company");
    company.addChildren(system.topLevelItem(0)->takeChildren());
    ASSERT_GT(company.childCount(), 5);
    add(*add(house, "Company"), "Straße & \"O'Neill\"");
    EXPECT_EQ(saveCustTree("Everything", true, company, industry, house), "");

    const std::unique_ptr<QTreeWidgetItem> stored = readCustTree("everything");
    ASSERT_EQ(stored->childCount(), 2);
    EXPECT_EQ(outline(*stored->child(0)), outline(company));
    EXPECT_EQ(outline(*stored->child(1)), outline(house));
    EXPECT_EQ(GetDefaultTree().chosen, "Everything");

    EXPECT_EQ(saveCustTree("Other", true, industry, industry, house), "");
    EXPECT_EQ(saveCustTree("EVERYTHING", false, industry, industry, house), "");
    EXPECT_EQ(GetDefaultTree().chosen, "Other") << "one default at most";
    EXPECT_EQ(readCustTree("Everything")->childCount(), 1);
    deleteCustTree("Everything");
    EXPECT_EQ(GetDefaultTree().all, QStringList({"System", "Other", "Results Season"}));
}

TEST_F(CustomTrees, BlanksBehindACaptionLoseNothing)
{
    const QString before = outline(*readCustTree("Results Season"));
    session->execute("UPDATE CUSTOMTREEDETAILS SET PARENT = PARENT || '  '");
    EXPECT_EQ(outline(*readCustTree("Results Season")), before);
}

TEST_F(CustomTrees, WhatCouldNotBeReadBackIsRefusedAndTheOldOneStays)
{
    const QString before = outline(*readCustTree("Results Season"));
    QTreeWidgetItem* outer = add(company, "Daily");
    QTreeWidgetItem* inner = add(*outer, "DAILY");
    add(*inner, "Prices");
    EXPECT_EQ(saveCustTree("New", false, company, industry, house), "") << "nothing follows the inner one";
    add(*outer, "Volumes");
    EXPECT_TRUE(saveCustTree("Results Season", true, company, industry, house).contains("Daily"));
    const ExpectedLog log("string right truncation");
    EXPECT_THROW((void)saveCustTree("Results Season", true, industry,
                                    *add(industry, QString(300, 'x'))->parent(), house),
                 DatabaseError);
    EXPECT_EQ(outline(*readCustTree("Results Season")), before);
    EXPECT_EQ(GetDefaultTree().chosen, "System");
}

} // namespace
