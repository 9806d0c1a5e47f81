#include "platform/text/date_format.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

#include <QLocale>

TEST(DateFormat, NamesAreEnglishInEveryLocale)
{
    const QLocale before;
    QLocale::setDefault(QLocale(QLocale::German));
    const QDate date(2009, 3, 31);
    EXPECT_EQ(formatDate(date, u"dd-MMM-yy"), "31-Mar-09");
    EXPECT_EQ(formatDate(date, u"dddd, MMMM dd,yyyy"), "Tuesday, March 31,2009");
    EXPECT_EQ(formatDateTime(QDateTime(date, QTime(14, 5)), u"MM/dd/yyyy HH:mm"), "03/31/2009 14:05");
    EXPECT_EQ(parseDate(u" 31-Mar-2009 ", u"dd-MMM-yyyy"), date);
    EXPECT_EQ(formatDate({}, u"dd/MM/yyyy"), "");
    QLocale::setDefault(before);
}

TEST(DateFormat, ReadsOnlyDatesThatFitThePattern)
{
    EXPECT_EQ(parseDate(u"01/04/09", u"dd/MM/yy"), QDate(2009, 4, 1));
    EXPECT_EQ(parseDate(u"01/04/62", u"dd/MM/yy"), QDate(1962, 4, 1));
    EXPECT_EQ(parseDate(u"01/04/1909", u"dd/MM/yyyy"), QDate(1909, 4, 1));
    for (const char* text : {"", "31/02/2009", "2009-03-31", "31/03/2009 x"})
        EXPECT_FALSE(parseDate(QString(text), u"dd/MM/yyyy")) << text;
}

TEST(DateFormat, PeriodsEndOnTheLastDayOfTheirMonth)
{
    EXPECT_EQ(formatPeriod(200903, u"MMM yyyy"), "Mar 2009");
    EXPECT_EQ(formatPeriod(200802, u"dd/MM/yyyy"), "29/02/2008");
    EXPECT_EQ(formatPeriod(200913, u"MMM yyyy"), "");
    EXPECT_EQ(formatPeriod(0, u"MMM yyyy"), "");
}
