/*
 * Tests the search field above a small tree of two folders, Quarterly and Yearly, which both hold
 * a screen called Reported. Keys go to the field, which hides nodes, moves the tree's current item
 * and opens the marked screen on Return. The tests read the results from the tree itself and from
 * the captions that its callback collects in opened.
 */
#include "shell/trees/tree_search.h"

#include "platform/controls/nav_tree.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

#include <QTest>

namespace {

class TestTreeSearch : public testing::Test
{
protected:
    TestTreeSearch()
    {
        // Each chosen node leaves its caption here, so a test can tell marking a node from opening
        // it.
        tree.onChosen(&tree, [this](QTreeWidgetItem* node) { opened << node->text(0); });
        // The two folders below stay closed; Escape has to bring back just this state.
        root->setExpanded(true);
    }
    // A node counts as shown if it isn't hidden and each folder above it is expanded and not
    // hidden. At the start that gives Program, Quarterly and Yearly.
    QStringList shown() const
    {
        QStringList captions;
        for (const QTreeWidgetItem* node : tree.nodes()) {
            bool isShown = !node->isHidden();
            for (const QTreeWidgetItem* above = node->parent(); above; above = above->parent())
                isShown = isShown && above->isExpanded() && !above->isHidden();
            if (isShown)
                captions << node->text(0);
        }
        return captions;
    }

    // The order of these members matters: nodes are added under parents that exist already, and
    // the search refers to the tree, so it is built after it and destroyed before it.
    NavTree tree;
    QTreeWidgetItem* root = tree.add(nullptr, "Program");
    QTreeWidgetItem* quarterly = tree.add(root, "Quarterly");
    QTreeWidgetItem* reported = tree.add(quarterly, "Reported");
    QTreeWidgetItem* analysis = tree.add(quarterly, "Analysis");
    QTreeWidgetItem* yearly = tree.add(root, "Yearly");
    QTreeWidgetItem* yearlyReported = tree.add(yearly, "Reported");
    TreeSearch search{tree};
    QStringList opened;
};

TEST_F(TestTreeSearch, WordsMayStandInTheFolders)
{
    QTest::keyClicks(&search, "rep");
    EXPECT_EQ(shown(), QStringList({"Program", "Quarterly", "Reported", "Yearly", "Reported"}));
    // The field now holds "rep QUART": one word is found in the caption, the other in the folder,
    // and case doesn't count. Reported below Yearly drops out.
    QTest::keyClicks(&search, " QUART");
    EXPECT_EQ(shown(), QStringList({"Program", "Quarterly", "Reported"}));
    EXPECT_TRUE(opened.isEmpty());

    QTest::keyClick(&search, Qt::Key_Escape);
    EXPECT_EQ(shown(), QStringList({"Program", "Quarterly", "Yearly"})); // as it was before
}

TEST_F(TestTreeSearch, EnterOpensTheMarkedScreen)
{
    QTest::keyClicks(&search, "quarterly");
    // The mark starts on Reported, the first screen in the folder, so one step down reaches
    // Analysis.
    QTest::keyClick(&search, Qt::Key_Down);
    QTest::keyClick(&search, Qt::Key_Return);
    EXPECT_EQ(opened, QStringList("Analysis"));
    EXPECT_EQ(search.text(), "");

    QTest::keyClicks(&search, "reported");
    QTest::keyClick(&search, Qt::Key_Down); // past the folder of the next one
    QTest::keyClick(&search, Qt::Key_Return);
    EXPECT_EQ(tree.currentItem(), yearlyReported);
    EXPECT_EQ(opened, QStringList({"Analysis", "Reported"}));

    QTest::keyClicks(&search, "no such screen");
    // With nothing found, Return must not open the screen that was current before, however often
    // it is pressed.
    QTest::keyClick(&search, Qt::Key_Return);
    QTest::keyClick(&search, Qt::Key_Return);
    EXPECT_EQ(opened.size(), 2);

    tree.setCurrentItem(reported); // without a word typed
    // With an empty field the step starts from the tree's current item, from Reported to Analysis.
    QTest::keyClick(&search, Qt::Key_Down);
    QTest::keyClick(&search, Qt::Key_Return);
    EXPECT_EQ(opened.last(), "Analysis");
}

TEST_F(TestTreeSearch, MarksWhatWasMeant)
{
    // Stands before the node that is meant and contains "at" too, inside "Consolidated".
    tree.add(quarterly, "Consolidated Analysis");
    QTreeWidgetItem* glance = tree.add(yearly, "Analysis at a Glance");
    search.setText("analysis at");
    EXPECT_EQ(tree.currentItem(), glance); // not the first one with "at" in a word

    QTreeWidgetItem* named = tree.add(yearly, "Glance");
    search.setText("glance");
    EXPECT_EQ(tree.currentItem(), named); // though others before it have the word, too

    // The first part of the info now names the preferred module, so this screen wins over Reported
    // in Quarterly, which comes earlier.
    NavTree::setInfo(yearlyReported, "INDUSTRY|YEARLY|REPORTED");
    search.preferScreensOf([] { return QString("INDUSTRY"); });
    search.setText("reported");
    EXPECT_EQ(tree.currentItem(), yearlyReported);
    // Taken away again, or the preference would decide the checks below.
    search.preferScreensOf({});

    tree.setMuted(analysis, "not there");
    search.setText("quarterly");
    EXPECT_EQ(tree.currentItem(), reported);
    // The mark passes over muted nodes: with the first Reported muted, the one in Yearly is taken.
    tree.setMuted(reported, "not there");
    search.setText("reported");
    EXPECT_EQ(tree.currentItem(), yearlyReported);
}

TEST_F(TestTreeSearch, LettersTypedInTheTreeSearch)
{
    // The key is sent to the tree, not to the field, and must arrive there as text.
    QTest::keyClick(&tree, 'a');
    EXPECT_EQ(search.text(), "a");
    tree.clear(); // another tree is loaded
    EXPECT_EQ(search.text(), "");
}

} // namespace
