#include "screener/model/fields/column_periods.h"

#include "screener/screener_fixture.h"

namespace {

class Periods : public ScreenerTest
{
protected:
    QStringList columns() const // "Net Sales AG_FINANCE1 Latest1"
    {
        QStringList texts;
        for (const ScreenerColumn& column : screen.columns)
            texts << column.shownCaption() + " " + column.alias + " " + column.period;
        return texts;
    }
    // All columns of an alias are of one period, and none has a field twice.
    void expectSound()
    {
        for (const ScreenerColumn& first : screen.columns) {
            for (const ScreenerColumn& second : screen.columns) {
                if (&first == &second || first.alias != second.alias || first.alias.isEmpty())
                    continue;
                EXPECT_EQ(first.period, second.period) << first.alias.toStdString();
                EXPECT_NE(first.field, second.field) << first.alias.toStdString();
            }
        }
        ScreenerSqlOptions options;
        database().select(query(options).sql); // a refused statement fails the test
    }
};

TEST_F(Periods, TheFirstOfAnAliasTakesTheOthersAlong)
{
    add(NetSales);
    add(NetProfit);
    setPeriod(screen, 0, "202503");
    EXPECT_EQ(columns(), (QStringList{"Net Sales AG_FINANCE 202503", "Net Profit AG_FINANCE 202503"}));
    setPeriod(screen, 1, "202403");
    EXPECT_EQ(columns(), (QStringList{"Net Sales AG_FINANCE 202503", "Net Profit AG_FINANCE1 202403"}));
    setPeriod(screen, 1, "202503"); // back to those of its year
    setPeriod(screen, 1, "");
    EXPECT_EQ(columns(), (QStringList{"Net Sales AG_FINANCE ", "Net Profit AG_FINANCE "}));
    expectSound();
}

TEST_F(Periods, AnotherTableBetweenThemChangesNothing)
{
    add("RESULTS - QUARTERLY - Net Sales");
    add(NetProfit);
    add(NetSales);
    setPeriod(screen, 2, "202503");
    EXPECT_EQ(columns(), (QStringList{"Net Sales QT_QUARTERLY Latest", "Net Profit AG_FINANCE Latest",
                                      "Net Sales AG_FINANCE1 202503"}));
    expectSound();
}

TEST_F(Periods, SeveralLatestOnesAreColumnsOfTheirOwn)
{
    add(NetSales);
    add(NetProfit);
    add("Formula - QX Formula - General - Net Margin");
    addPeriodsBefore(screen, 0, 3, catalogue);
    EXPECT_EQ(columns().mid(0, 4),
              (QStringList{"Net Sales AG_FINANCE Latest", "Net Sales AG_FINANCE1 Latest1",
                           "Net Sales AG_FINANCE2 Latest2", "Net Profit AG_FINANCE Latest"}));
    addPeriodsBefore(screen, 2, catalogue);
    EXPECT_EQ(columns(), (QStringList{"Net Sales AG_FINANCE Latest", "Net Sales AG_FINANCE3 Latest3",
                                      "Net Sales AG_FINANCE1 Latest1", "Net Sales AG_FINANCE2 Latest2",
                                      "Net Profit AG_FINANCE Latest", "Net Profit AG_FINANCE1 Latest1",
                                      "Net Margin  ", "Net Margin+1  "}));
    expectSound();
    // The margin of the year before.
    screen.columns = {screen.columns.last()};
    TRecordSet margins = rows();
    ASSERT_TRUE(margins.MoveTo({{"1", 6}}));
    EXPECT_NEAR(margins.FieldAsFloat(2),
                database()
                    .selectValue("SELECT NP / (STO - EXD) * 100 FROM AG WHERE CO_CODE = 6 AND YRC = 202503")
                    .toDouble(),
                0.01);
}

// The number behind a name tells how many years ago.
TEST_F(Periods, FormulasAskedForAgainAreOfTheYearsThatTheirNamesTell)
{
    add("Formula - QX Formula - General - Net Margin");
    addPeriodsBefore(screen, 3, catalogue);
    screen.columns.removeAt(1);
    addPeriodsBefore(screen, 3, catalogue);
    TRecordSet margins = rows();
    ASSERT_TRUE(margins.MoveTo({{"1", 6}}));
    QStringList names;
    for (int i = 0; i < screen.columns.size(); ++i) {
        names << screen.columns[i].shownCaption();
        EXPECT_NEAR(margins.FieldAsFloat(2 + i),
                    database()
                        .selectValue("SELECT NP / (STO - EXD) * 100 FROM AG WHERE CO_CODE = 6 AND YRC = ?",
                                     {202603 - 100 * names[i].section('+', 1).toInt()})
                        .toDouble(),
                    0.01)
            << names[i].toStdString();
    }
    EXPECT_EQ(names, QStringList({"Net Margin", "Net Margin+1", "Net Margin+3", "Net Margin+2"}));
    addPeriodsBefore(screen, 9, catalogue); // the database has no more than ten
    expectSound();
}

TEST_F(Periods, WhatIsDeletedComesBackAsItWas)
{
    for (const char* path : {NetSales, "Formula - QX Formula - General - Net Margin"}) {
        screen.columns.clear();
        for (int i = 0; i < 3; ++i)
            add(path);
        for (const int index : {0, 1}) {
            const ScreenerColumn deleted = screen.columns.takeAt(index);
            add(path);
            EXPECT_TRUE(screen.columns.last() == deleted) << path << index;
        }
    }
}

TEST_F(Periods, AnAliasInUseIsRefused)
{
    add(NetSales);
    add(NetSales);
    add(NetProfit);
    EXPECT_FALSE(setAlias(screen, 0, "AG_FINANCE1")); // has the field
    EXPECT_FALSE(setAlias(screen, 2, "AG_FINANCE1")); // is of another period
    EXPECT_TRUE(setAlias(screen, 2, "AG_FINANCE4"));
    EXPECT_EQ(screen.columns[2].sqlAlias, "AG_FINANCE4");
    expectSound();
}

TEST_F(Periods, OfferedAreThoseThatTheCompaniesHave)
{
    add(NetSales);
    add("SHARE PRICE - DAILY PRICES - BSE - Closing Price");
    add("GENERAL - TOP MANAGEMENT - Name");
    screen.domain = {{"Ranavriksha", "53"}}; // without accounts for 2020 and 2023
    const QStringList years = periodsFor(screen, 0, catalogue, true);
    EXPECT_EQ(years.mid(0, 3), (QStringList{"", "Latest", "Latest2"}));
    EXPECT_TRUE(years.contains("202403"));
    EXPECT_FALSE(years.contains("202303"));
    EXPECT_TRUE(periodsFor(screen, 1, catalogue, true).contains("30.12.2026"));
    EXPECT_TRUE(periodsFor(screen, 2, catalogue, true).contains("2026"));
    setPeriod(screen, 1, "30.12.2026");
    screen.domain = {{"All", "-1"}};
    expectSound();
    EXPECT_GT(rows().RecordCount(), 0);
}

} // namespace
