#include "platform/controls/nav_tree.h"

#include "support/hand.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QLineEdit>

#include <ctime>

namespace {

class Tree : public NavTree
{
public:
    bool opensOnClick(const QTreeWidgetItem* node) const override { return node->text(0) == "Finance"; }
};

class NavTreeTest : public testing::Test
{
protected:
    NavTreeTest()
    {
        tree.setPictures({icon(), icon(), icon(), icon(), icon(), icon()});
        tree.setFolderPictures(0, 3);
        tree.setDisabledPicture(5);
        company = tree.add(nullptr, "Company", "COMPANY", 0);
        finance = tree.add(company, "Finance", "COMPANY|QUORINDALE|FINANCE", 0);
        sheet = tree.add(finance, "Balance Sheet", "COMPANY|FINANCE|BALANCE SHEET", 1);
        snapshot = tree.add(finance, "Snapshot", "COMPANY|FINANCE|SNAPSHOT", 5);
        general = tree.add(company, "General", "COMPANY|QUORINDALE|GENERAL", 0);
        tree.resize(300, 400);
        tree.show();
        tree.expandAll(company);
        tree.onChosen(&tree, [this](const QTreeWidgetItem* node) { chosen << node->text(0); });
    }

    static QIcon icon()
    {
        QPixmap pixmap(16, 16);
        pixmap.fill(Qt::gray);
        return pixmap;
    }
    void click(QTreeWidgetItem* node) { ::click(tree, node); }
    void press(int key, const QString& text = {})
    {
        QKeyEvent event(QEvent::KeyPress, key, {}, text);
        QApplication::sendEvent(&tree, &event);
    }
    std::optional<NavTree::Place> drop(const QPointF& point)
    {
        std::optional<NavTree::Place> place;
        tree.setDropHandler([&](QTreeWidgetItem* node, QTreeWidgetItem*, NavTree::Place at) {
            dropped << node->text(0);
            place = at;
        });
        EXPECT_EQ(dropAt(tree, point), Qt::IgnoreAction) << "Qt would remove what was moved";
        return place;
    }

    Tree tree;
    QTreeWidgetItem *company, *finance, *sheet, *snapshot, *general;
    QStringList chosen, dropped;
};

} // namespace

TEST_F(NavTreeTest, OpensOnClickAndEnterAndFromCodeButNotOnTheWay)
{
    click(sheet);
    click(sheet);
    EXPECT_EQ(chosen, QStringList({"Balance Sheet", "Balance Sheet"})) << "the selected node opens again";
    chosen.clear();
    press(Qt::Key_Up);
    EXPECT_EQ(tree.currentItem(), finance);
    EXPECT_TRUE(chosen.isEmpty());
    press(Qt::Key_Down);
    press(Qt::Key_Return);
    EXPECT_EQ(chosen, QStringList("Balance Sheet"));
    EXPECT_TRUE(tree.select(general));
    EXPECT_EQ(chosen.last(), "General");
    chosen.clear();
    tree.clear();
    EXPECT_TRUE(chosen.isEmpty());
}

TEST_F(NavTreeTest, AHandThatTremblesAtTheEdgeOfANodeChoosesIt)
{
    const QPoint edge = tree.visualItemRect(sheet).bottomLeft() + QPoint(30, 0);
    QTest::mousePress(tree.viewport(), Qt::LeftButton, {}, edge);
    QTest::mouseMove(tree.viewport(), edge + QPoint(1, 3));
    QTest::mouseRelease(tree.viewport(), Qt::LeftButton, {}, edge + QPoint(1, 3));
    EXPECT_EQ(chosen, QStringList("Balance Sheet"));
    EXPECT_EQ(tree.selectedItems(), QList<QTreeWidgetItem*>({sheet}));
}

TEST_F(NavTreeTest, ADisabledNodeIsSelectedByNobody)
{
    tree.select(sheet);
    chosen.clear();
    click(snapshot);
    EXPECT_FALSE(tree.select(snapshot));
    press(Qt::Key_Down);
    EXPECT_EQ(tree.currentItem(), general);
    EXPECT_TRUE(chosen.isEmpty());
    tree.setPicture(snapshot, 1);
    EXPECT_TRUE(tree.select(snapshot));
}

TEST_F(NavTreeTest, CountsNodesFromTheTopAndFindsThem)
{
    EXPECT_EQ(tree.indexOf(general), 4);
    tree.add(finance, "Cash Flow");
    EXPECT_EQ(tree.indexOf(general), 5);
    const auto inFinance = [](const QTreeWidgetItem* node) {
        return NavTree::info(node).contains("|FINANCE|");
    };
    EXPECT_EQ(tree.find(0, inFinance), 2);
    EXPECT_EQ(tree.find(3, inFinance), 3);
    EXPECT_EQ(tree.find(4, inFinance), -1);
    delete finance;
    EXPECT_EQ(tree.nodes(), QList<QTreeWidgetItem*>({company, general}));
}

TEST_F(NavTreeTest, CollapsesWithEverythingBelowAndChangesPictures)
{
    EXPECT_EQ(tree.picture(finance), 3);
    tree.collapseAll(company);
    EXPECT_EQ(tree.picture(finance), 0);
    company->setExpanded(true);
    EXPECT_FALSE(finance->isExpanded());

    tree.setCurrentItem(company);
    press(Qt::Key_Asterisk, "*"); // opens everything below, screens too
    EXPECT_EQ(tree.picture(finance), 3);
    EXPECT_EQ(tree.picture(sheet), 1);
    EXPECT_TRUE(snapshot->isDisabled());
}

TEST_F(NavTreeTest, AsksOnceForLazyChildren)
{
    int asked = 0;
    QObject::connect(&tree, &NavTree::childrenWanted, [&](QTreeWidgetItem* node) {
        ++asked;
        tree.add(node, "Locations");
    });
    tree.setLazy(general);
    general->setExpanded(true);
    EXPECT_TRUE(general->isExpanded());
    general->setExpanded(false);
    general->setExpanded(true);
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(general->childCount(), 1);
}

TEST_F(NavTreeTest, AFolderOpensOnceHoweverItIsChosen)
{
    for (QTreeWidgetItem* folder : {finance, company}) {
        folder->setExpanded(false);
        doubleClick(tree, folder);
        EXPECT_TRUE(folder->isExpanded());
        press(Qt::Key_Return);
        EXPECT_FALSE(folder->isExpanded());
        company->setExpanded(true);
    }
    click(finance);
    EXPECT_TRUE(finance->isExpanded());
    click(company);
    EXPECT_TRUE(company->isExpanded());
}

TEST_F(NavTreeTest, NobodyHearsOfANodeThatIsGone)
{
    QStringList late;
    tree.onChosen(&tree, [](const QTreeWidgetItem* node) { delete node; });
    tree.onChosen(&tree, [&](const QTreeWidgetItem* node) { late << node->text(0); });
    doubleClick(tree, sheet);
    EXPECT_EQ(chosen, QStringList("Balance Sheet")) << "the second click wasn't meant for the next node";
    EXPECT_TRUE(late.isEmpty());
}

TEST_F(NavTreeTest, RenamesUnlessRefused)
{
    tree.acceptName = [](QTreeWidgetItem*, QString& text) {
        text = text.trimmed();
        return !text.isEmpty();
    };
    const auto enter = [this](const QString& text) {
        tree.rename(sheet);
        auto* editor = tree.viewport()->findChild<QLineEdit*>();
        ASSERT_TRUE(editor);
        QTest::keyClicks(editor, text); // in place of the old name
        QTest::keyClick(editor, Qt::Key_Return);
        QCoreApplication::processEvents();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    };
    enter("   ");
    EXPECT_EQ(sheet->text(0), "Balance Sheet");
    enter(" Assets ");
    EXPECT_EQ(sheet->text(0), "Assets");
    EXPECT_TRUE(chosen.isEmpty());
}

TEST_F(NavTreeTest, TellsWhereNodesWereDropped)
{
    tree.setCurrentItem(sheet);
    const QRect cell = tree.visualItemRect(general);
    const int y = cell.center().y();
    EXPECT_EQ(drop(QPointF(cell.left() + 25, y)), NavTree::OnText);
    EXPECT_EQ(drop(QPointF(cell.left() + 5, y)), NavTree::OnPicture);
    EXPECT_EQ(drop(QPointF(2, y)), NavTree::BesideNode);
    EXPECT_EQ(drop(QPointF(50, 390)), NavTree::BelowNodes);
    EXPECT_EQ(finance->indexOfChild(sheet), 0) << "only the handler moves nodes";
    dropped.clear();
    EXPECT_FALSE(drop(tree.visualItemRect(sheet).center())) << "a click with a trembling hand";

    tree.setSelectionMode(QAbstractItemView::ExtendedSelection);
    finance->setSelected(true); // takes along what is in it
    tree.add(nullptr, "Industry")->setSelected(true);
    drop(QPointF(50, y));
    EXPECT_EQ(dropped, QStringList({"Finance", "Industry"}));
}

TEST(NavTree, BuildsTwoThousandNodesInNoTime)
{
    NavTree tree;
    tree.show();
    const std::clock_t start = std::clock();
    for (int group = 0; group < 40; ++group) {
        QTreeWidgetItem* parent = tree.add(nullptr, "Group", "COMPANY|GROUP", 0);
        for (int i = 0; i < 50; ++i)
            tree.add(parent, QString::number(i), "COMPANY|GROUP|SCREEN", 1);
    }
    EXPECT_EQ(tree.indexOf(tree.nodes().last()), 2039);
    EXPECT_LT(std::clock() - start, CLOCKS_PER_SEC);
}

// A row that becomes higher under the mouse lets the next click hit another one.
TEST(NavTreeRows, KeepTheirHeightWhenOneIsTicked)
{
    QWidget window;
    window.setStyleSheet("QTreeView::item { border: 1px solid transparent; padding: 4px 0; }");
    NavTree tree(&window);
    QTreeWidgetItem* node = tree.add(nullptr, "Balance Sheet");
    node->setCheckState(0, Qt::Unchecked);
    tree.visualItemRect(node); // measured before the window shows up
    window.show();
    QApplication::processEvents();
    const int height = tree.visualItemRect(node).height();
    node->setCheckState(0, Qt::Checked);
    QApplication::processEvents();
    EXPECT_EQ(tree.visualItemRect(node).height(), height);
}
