#include "platform/windows/screen_fit.h"

#include <gtest/gtest.h>

#include <QDialog>
#include <QDialogButtonBox>
#include <QLineEdit>
#include <QPushButton>
#include <QScreen>
#include <QTabWidget>
#include <QVBoxLayout>

namespace {

// Far too high for any screen, with buttons below.
void fill(QWidget* page)
{
    auto* lines = new QVBoxLayout(page);
    for (int i = 0; i < 200; ++i)
        lines->addWidget(new QLineEdit);
    lines->addWidget(new QDialogButtonBox(QDialogButtonBox::Ok));
}

bool hasButtonInView(const QDialog& dialog)
{
    const auto* button = dialog.findChild<QPushButton*>();
    return dialog.rect().contains(QRect(button->mapTo(&dialog, QPoint()), button->size()));
}

TEST(ScreenFit, ButtonsOfALargeDialogAreInView)
{
    QDialog plain, tabs;
    fill(&plain);
    auto* pages = new QTabWidget;
    (new QVBoxLayout(&tabs))->addWidget(pages);
    auto* page = new QWidget;
    fill(page);
    pages->addTab(page, "General");
    for (QDialog* dialog : {&plain, &tabs}) {
        dialog->show();
        EXPECT_LT(dialog->height(), dialog->screen()->availableSize().height());
        EXPECT_TRUE(hasButtonInView(*dialog));
    }

    QDialog growing;
    fill(&growing);
    for (QLineEdit* edit : growing.findChildren<QLineEdit*>())
        edit->hide();
    growing.show();
    for (QLineEdit* edit : growing.findChildren<QLineEdit*>())
        edit->show();
    QCoreApplication::processEvents();
    EXPECT_TRUE(hasButtonInView(growing));
    EXPECT_LT(growing.height(), growing.screen()->availableSize().height());
}

TEST(ScreenFit, WindowsWithAPlaceOfTheirOwnStayInView)
{
    QWidget note(nullptr, Qt::Tool);
    QDialog dialog;
    fill(&dialog);
    for (QWidget* window : {&note, static_cast<QWidget*>(&dialog)}) {
        const QRect screen = window->screen()->availableGeometry();
        window->resize(300, 2000);
        window->move(screen.bottomRight() - QPoint(50, 50));
        window->show();
        EXPECT_TRUE(screen.contains(window->geometry()));
        EXPECT_GT(window->geometry().top(), screen.top()) << "no title in view";
    }
}

} // namespace
