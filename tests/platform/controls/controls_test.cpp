#include "platform/controls/date_picker.h"
#include "platform/controls/option_bar.h"
#include "platform/controls/tab_pages.h"
#include "support/expected_log.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QCalendarWidget>
#include <QLabel>
#include <QMouseEvent>
#include <QPushButton>
#include <QTabBar>
#include <QVBoxLayout>

TEST(TabPages, TellsOnlyWhatTheUserChose)
{
    TabPages pages;
    for (const char* name : {"Company", "My Books", "Screener"})
        pages.addTab(new QWidget, name);
    QList<int> chosen;
    QObject::connect(&pages, &TabPages::chosen, [&](int index) {
        chosen << index;
        pages.setCurrentIndex(0); // what the handler does is no choice
    });
    pages.resize(400, 200);
    pages.show();

    pages.setCurrentIndex(2);
    pages.setTabVisible(2, false);
    EXPECT_NE(pages.currentIndex(), 2);
    pages.setTabVisible(2, true);
    pages.setCurrentIndex(0);
    EXPECT_TRUE(chosen.isEmpty());

    const QPoint point = pages.tabBar()->tabRect(1).center();
    QMouseEvent press(QEvent::MouseButtonPress, point, point, Qt::LeftButton, Qt::LeftButton, {});
    QApplication::sendEvent(pages.tabBar(), &press);
    EXPECT_EQ(chosen, QList<int>{1});
    EXPECT_EQ(pages.indexOfText("my books"), 1);
}

TEST(OptionBar, ShowsTheNamedControlsInTheirOrder)
{
    QWidget window;
    auto* bar = new OptionBar(&window);
    auto* from = bar->addLabel("Label1", "From");
    auto* year = bar->add("scbCombo1", new QPushButton("2008"));
    auto* go = bar->add("BtnGo", new QPushButton("Go"));
    window.resize(400, 40);
    window.show();
    EXPECT_FALSE(bar->isVisible());

    const auto order = [&] {
        bar->resize(400, 40);
        bar->layout()->activate();
        QList<QWidget*> seen;
        for (QWidget* control :
             {static_cast<QWidget*>(from), static_cast<QWidget*>(year), static_cast<QWidget*>(go)}) {
            if (control->isVisible())
                seen << control;
        }
        std::sort(seen.begin(), seen.end(), [](QWidget* a, QWidget* b) { return a->x() < b->x(); });
        return seen;
    };
    bar->showControls({"BTNGO", "Label1", "scbCombo1"});
    EXPECT_EQ(order(), QList<QWidget*>({go, from, year}));
    bar->showControls({"scbCombo1", "BtnGo"});
    EXPECT_EQ(order(), QList<QWidget*>({year, go}));
    bar->showControls({});
    EXPECT_FALSE(bar->isVisible());

    const ExpectedLog unknown("no control \"scbCombo9\"");
    bar->showControls({"scbCombo9", "BtnGo"});
    EXPECT_EQ(bar->shownControls(), QStringList("BtnGo"));
}

TEST(OptionBar, ClosesTheGapsOfWhatIsGone)
{
    QWidget window;
    auto* lines = new QVBoxLayout(&window);
    auto* bar = new OptionBar;
    lines->addWidget(bar);
    for (const char* name : {"One", "Two", "Three"})
        bar->add(name, new QPushButton(name));
    auto* go = bar->add("BtnGo", new QPushButton("Go"));
    bar->showControls({"BtnGo", "Two", "One"});
    EXPECT_EQ(go->nextInFocusChain(), bar->control("Two")) << "Tab goes from left to right";
    bar->showControls({"One", "Two", "BtnGo"});
    window.resize(600, 100);
    window.show();
    bar->showControls({"Three", "BtnGo"});
    QCoreApplication::processEvents();
    EXPECT_LT(go->x() - bar->control("Three")->geometry().right(), 20);
}

// Narrow windows get more lines, not less to click on.
TEST(OptionBar, WrapsWhatDoesNotFit)
{
    QWidget window;
    auto* lines = new QVBoxLayout(&window);
    lines->setContentsMargins(0, 0, 0, 0);
    auto* bar = new OptionBar;
    lines->addStretch();
    lines->addWidget(bar);
    QList<QWidget*> controls;
    QStringList names;
    for (const char* name : {"One", "Two", "Three", "Four", "Five"}) {
        controls << bar->addLabel(QString("lbl") + name, name) << bar->add(name, new QPushButton(name));
        names << QString("lbl") + name << name;
    }
    bar->showControls(names);
    window.resize(1000, 300);
    window.show();
    const int line = bar->height();
    window.resize(260, 300);
    QCoreApplication::processEvents();
    EXPECT_GT(bar->height(), line);
    for (int i = 0; i < controls.size(); ++i) {
        EXPECT_TRUE(bar->rect().contains(controls[i]->geometry())) << i;
        for (int other = 0; other < i; ++other)
            EXPECT_FALSE(controls[i]->geometry().intersects(controls[other]->geometry())) << i << other;
        if (i % 2 == 1) { // beside its label
            EXPECT_LT(controls[i - 1]->x(), controls[i]->x());
        }
    }
}

TEST(DatePicker, KeepsItsLimitsAndReportsTheUser)
{
    DatePicker picker;
    QList<QDate> chosen;
    QObject::connect(&picker, &DatePicker::chosen, [&](const QDate& date) { chosen << date; });
    const QDate first(2008, 4, 1), last(2009, 3, 31);
    picker.setLimits(first, last);
    picker.setDate(QDate(2010, 1, 1));
    EXPECT_EQ(picker.date(), last);
    picker.setLimits({}, QDate(2008, 6, 30));
    EXPECT_EQ(picker.text(), "30/06/2008");
    EXPECT_TRUE(chosen.isEmpty());

    picker.show();
    picker.setSelectedSection(QDateTimeEdit::DaySection);
    QKeyEvent up(QEvent::KeyPress, Qt::Key_Down, {});
    QApplication::sendEvent(&picker, &up);
    EXPECT_TRUE(chosen.isEmpty()) << "still at it";
    QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, {});
    QApplication::sendEvent(&picker, &enter);
    EXPECT_EQ(chosen, QList<QDate>{QDate(2008, 6, 29)});

    const QPoint arrow(picker.width() - 5, picker.height() / 2);
    QMouseEvent open(QEvent::MouseButtonPress, arrow, arrow, Qt::LeftButton, Qt::LeftButton, {});
    QApplication::sendEvent(&picker, &open);
    ASSERT_TRUE(picker.calendarWidget()->isVisible());
    emit picker.calendarWidget()->clicked(QDate(2008, 6, 2));
    QCoreApplication::processEvents();
    EXPECT_EQ(chosen.last(), QDate(2008, 6, 2));
}
