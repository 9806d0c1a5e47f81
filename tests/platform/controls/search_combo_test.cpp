#include "platform/controls/search_combo.h"

#include <QApplication>
#include <QLineEdit>
#include <QTest>
#include <gtest/gtest.h>

TEST(SearchCombo, TheOnlyCompanyFoundIsChosenWithTheArrowToo)
{
    SearchCombo combo;
    combo.setSearch([&](const QString&) { combo.setEntries({"Ostrava Chemicals"}, {"12"}); });
    QStringList chosen;
    QObject::connect(&combo, &ListCombo::chosen, [&](int) { chosen << combo.code(); });
    combo.show();
    QTest::keyClicks(combo.lineEdit(), "os");
    QWidget* list = QApplication::activePopupWidget();
    ASSERT_TRUE(list);
    QTest::keyClick(list, Qt::Key_Down);
    QTest::keyClick(list, Qt::Key_Return);
    EXPECT_EQ(chosen, QStringList{"12"});
}
