#include "platform/controls/mdi_area.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QCloseEvent>
#include <QLineEdit>
#include <QMainWindow>
#include <QMdiSubWindow>
#include <QMenuBar>
#include <QTabBar>
#include <QTest>

namespace {

class Report : public QWidget
{
public:
    explicit Report(const QString& name)
    {
        setObjectName(name);
        setWindowTitle(name);
        setAttribute(Qt::WA_DeleteOnClose);
    }
    bool refuses = false;

protected:
    void closeEvent(QCloseEvent* event) override { event->setAccepted(!refuses); }
};

class MdiAreaTest : public testing::Test
{
protected:
    MdiAreaTest()
    {
        frame.setWindowTitle("Workbench");
        frame.menuBar()->addMenu("Window");
        frame.setCentralWidget(area);
        frame.resize(800, 600);
        frame.show();
        QApplication::setActiveWindow(&frame);
        for (const char* name : {"one", "two", "three"})
            area->add(reports[name] = new Report(name));
    }

    static QString names(const QList<QWidget*>& windows)
    {
        QStringList list;
        for (const QWidget* window : windows)
            list << window->objectName();
        return list.join(' ');
    }
    static void settle()
    {
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QCoreApplication::processEvents();
    }
    QRect place(const char* name) { return reports[name]->parentWidget()->geometry(); }

    QMainWindow frame;
    MdiArea* area = new MdiArea;
    std::map<std::string, Report*> reports;
};

} // namespace

TEST_F(MdiAreaTest, TabsShowTheBeginningOfEachLineHoweverManyThereAre)
{
    const auto* tabs = area->findChild<QTabBar*>();
    EXPECT_EQ(tabs->tabText(0), "one");
    const auto add = [this](int number) {
        auto* report = new Report(QString::number(number));
        report->setProperty("tabText", "Jalavi & Dhruva Infrastructure Development\nBalance Sheet");
        report->setWindowTitle("FINANCE - BALANCE SHEET");
        area->add(report);
    };
    add(3);
    EXPECT_TRUE(tabs->tabText(3).startsWith("Jalavi && Dhruva Infra")) << tabs->tabText(3).toStdString();
    for (int i = 4; i < 20; ++i)
        add(i);
    for (int i = 3; i < 20; ++i) {
        EXPECT_TRUE(tabs->tabText(i).startsWith("Jalavi && D")) << tabs->tabText(i).toStdString();
        EXPECT_TRUE(tabs->tabText(i).contains("\nBalance S")) << tabs->tabText(i).toStdString();
        EXPECT_EQ(tabs->tabToolTip(i), "FINANCE - BALANCE SHEET");
    }
}

TEST_F(MdiAreaTest, KeepsTheOrdersApart)
{
    EXPECT_EQ(area->activeWindow(), reports["three"]);
    area->bringToFront(reports["one"]);
    area->bringToFront(reports["two"]);
    EXPECT_EQ(names(area->windows(MdiArea::ByCreation)), "one two three");
    EXPECT_EQ(names(area->windows(MdiArea::ByFocus)), "two one three");
    EXPECT_EQ(names(area->windows(MdiArea::ByStacking)), "two one three");
    area->sendToBack(reports["two"]);
    EXPECT_EQ(area->activeWindow(), reports["one"]);
    EXPECT_EQ(names(area->windows(MdiArea::ByStacking)), "one three two");
}

TEST_F(MdiAreaTest, LeavesTitleAndMenuOfTheFrameAlone)
{
    const auto untouched = [this] {
        return frame.windowTitle() == "Workbench" && !frame.menuBar()->cornerWidget(Qt::TopRightCorner) &&
               !frame.menuBar()->cornerWidget(Qt::TopLeftCorner) && frame.menuBar()->actions().size() == 1;
    };
    EXPECT_TRUE(area->isMaximised());
    EXPECT_EQ(reports["three"]->size(), area->viewport()->size());
    EXPECT_TRUE(untouched());
    area->restore(reports["two"]);
    EXPECT_FALSE(area->isMaximised());
    qobject_cast<QMdiSubWindow*>(reports["two"]->parentWidget())
        ->showMaximized(); // the button of its title bar
    settle();
    EXPECT_TRUE(area->isMaximised());
    EXPECT_EQ(area->activeWindow(), reports["two"]);
    EXPECT_EQ(reports["two"]->size(), area->viewport()->size());
    EXPECT_TRUE(untouched());
}

TEST_F(MdiAreaTest, StepsInTheOrderOfCreationAndStopsAtTheEnds)
{
    int activated = 0;
    QObject::connect(area, &MdiArea::activated, [&] { ++activated; });
    for (const auto& [delta, expected] :
         {std::pair(1, "three"), {-1, "two"}, {-1, "one"}, {-1, "one"}, {1, "two"}}) {
        area->step(delta);
        EXPECT_EQ(area->activeWindow()->objectName(), expected);
    }
    EXPECT_EQ(activated, 3) << "one event for each window that came to the front";
}

TEST_F(MdiAreaTest, WhoComesBackGoesOnAtTheControlThatHeLeft)
{
    auto* report = new Report("typed");
    auto* first = new QLineEdit(report);
    new QLineEdit(report);
    auto* outside = new QLineEdit(&frame);
    outside->show();
    area->add(report);
    for (int i = 0; i < 2; ++i)
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab); // once around
    outside->setFocus();
    for (const char* name : {"one", "typed"})
        area->bringToFront(area->findChild<QWidget*>(name));
    EXPECT_EQ(QApplication::focusWidget(), first);
}

TEST_F(MdiAreaTest, TilesBothWays)
{
    const QSize size = area->viewport()->size();
    area->minimise(reports["one"]);
    area->tileHorizontally();
    EXPECT_TRUE(reports["one"]->parentWidget()->isMinimized());
    EXPECT_EQ(place("two").width(), size.width());
    EXPECT_EQ(place("three").width(), size.width());
    EXPECT_FALSE(place("two").intersects(place("three")));
    EXPECT_FALSE(place("two").united(place("three")).intersects(place("one")));

    area->restoreAll();
    area->tileVertically();
    const int height = area->viewport()->height();
    for (const char* name : {"one", "two", "three"})
        EXPECT_EQ(place(name).height(), height) << name;
    EXPECT_FALSE(place("one").intersects(place("two")));
    EXPECT_FALSE(place("two").intersects(place("three")));
}

TEST_F(MdiAreaTest, ArrangingAllLeavesTheSameInFront)
{
    area->bringToFront(reports["two"]);
    QStringList activated;
    QObject::connect(area, &MdiArea::activated,
                     [&](const QWidget* window) { activated << window->objectName(); });
    area->minimiseAll();
    area->restoreAll();
    area->cascade();
    area->tileVertically();
    EXPECT_EQ(activated, QStringList());
    EXPECT_EQ(names(area->windows()).section(' ', 0, 0), "two");
}

TEST_F(MdiAreaTest, ClosesAllButTheOneThatRefuses)
{
    int last = 0;
    QObject::connect(area, &MdiArea::lastClosed, [&] { ++last; });
    QStringList activated;
    QObject::connect(area, &MdiArea::activated,
                     [&](const QWidget* window) { activated << window->objectName(); });
    reports["two"]->refuses = true;
    EXPECT_FALSE(area->closeAll());
    EXPECT_EQ(activated, QStringList("two")) << "nobody has chosen those that closed";
    settle();
    EXPECT_EQ(names(area->windows()), "two");
    EXPECT_EQ(area->activeWindow(), reports["two"]);
    EXPECT_EQ(last, 0);
    reports["two"]->refuses = false;
    reports["two"]->close(); // by itself, not through its frame
    settle();
    EXPECT_TRUE(area->windows().isEmpty());
    EXPECT_EQ(area->activeWindow(), nullptr);
    EXPECT_EQ(last, 1);
}

TEST_F(MdiAreaTest, ClosingLeadsBackToTheWindowBefore)
{
    area->bringToFront(reports["two"]);
    for (const char* closed : {"new", "three"}) {
        if (!reports[closed])
            reports[closed] = new Report(closed);
        area->add(reports[closed]);
        reports[closed]->close();
        settle();
        EXPECT_EQ(area->activeWindow(), reports["two"]) << closed;
    }
}

TEST_F(MdiAreaTest, AWindowThatIsShownTakesTheFocusButNotFromItsOwnControls)
{
    auto* list = new QLineEdit(reports["three"]);
    auto* options = new QLineEdit(reports["three"]);
    QLineEdit search(&frame);
    for (QWidget* control : {list, options, &search})
        control->show();
    options->setFocus();
    search.setFocus();
    area->add(reports["three"]);
    EXPECT_EQ(QApplication::focusWidget(), options);
    list->setFocus();
    area->add(reports["three"]);
    EXPECT_EQ(QApplication::focusWidget(), list);

    auto* fresh = new Report("new");
    new QLineEdit(fresh);
    fresh->setFocusProxy(new QLineEdit(fresh));
    area->add(fresh);
    EXPECT_EQ(QApplication::focusWidget(), fresh->focusProxy());
}

TEST_F(MdiAreaTest, WhoComesBackByTheTabsGoesOnWhereHeWas)
{
    auto* report = new Report("four");
    auto* first = new QLineEdit(report);
    new QLineEdit(report);
    area->add(report);
    first->setFocus();
    auto* tabs = area->findChild<QTabBar*>();
    for (const int index : {0, 3})
        QTest::mouseClick(tabs, Qt::LeftButton, {}, tabs->tabRect(index).center());
    EXPECT_EQ(area->activeWindow(), report);
    EXPECT_EQ(QApplication::focusWidget(), first);
}

TEST_F(MdiAreaTest, KnowsTheActiveWindowWhileADialogHasTheFocus)
{
    QDialog dialog(&frame);
    dialog.show();
    QApplication::setActiveWindow(&dialog);
    EXPECT_EQ(area->activeWindow(), reports["three"]);
}

// The main window is active again only after the window has gone.
TEST_F(MdiAreaTest, TheNextWindowFillsTheAreaWhenAQuestionCameBeforeClosing)
{
    QDialog question(&frame);
    question.show();
    QApplication::setActiveWindow(&question);
    reports["three"]->close();
    settle();
    question.close();
    QApplication::setActiveWindow(&frame);
    EXPECT_EQ(area->activeWindow(), reports["two"]);
    EXPECT_TRUE(reports["two"]->parentWidget()->isMaximized());
}
