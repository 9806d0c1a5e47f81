#include "core/currency/currencies.h"

#include "core/currency/money_view.h"
#include "core/currency/variance_columns.h"
#include "platform/grid/grid_document.h"
#include "support/database/test_database.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

namespace {

const QDate Today(2010, 6, 15);

TestDatabase makeDatabase()
{
    return TestDatabase(
        {"CREATE TABLE NEWCURRMAS (CURR_CODE VARCHAR(30), CURR_NAME VARCHAR(255), SHORTNAME VARCHAR(60))",
         "CREATE TABLE CURRENCYRATES (CURR_CODE VARCHAR(30), CURR_DATE TIMESTAMP, CURR_RATE DOUBLE "
         "PRECISION, "
         "FLAG CHAR(1))",
         "CREATE TABLE USERCURRMAS (CURR_CODE INTEGER, CURR_NAME VARCHAR(255), USERID VARCHAR(60))",
         "CREATE TABLE USERCURRENCYRATES (CURR_CODE INTEGER, CURR_DATE TIMESTAMP, CURR_RATE DOUBLE "
         "PRECISION)",
         "CREATE TABLE USERMAS (USERID VARCHAR(60), CURR_CODE VARCHAR(20), VALUESIN VARCHAR(10))",
         "INSERT INTO NEWCURRMAS VALUES ('S1', 'US Dollar', 'US$')",
         "INSERT INTO CURRENCYRATES VALUES ('S1', '2010-05-31', 46, 'F')",
         "INSERT INTO USERCURRMAS VALUES (1, 'Old Dollar', 'OTHER')",
         "INSERT INTO USERMAS VALUES ('ANALYST', '2', 'Mn.')"});
}

QList<CurrencyRate> months(const QList<std::optional<double>>& newestFirst)
{
    QList<CurrencyRate> rates;
    for (int i = 0; i < newestFirst.size(); ++i)
        rates << CurrencyRate{QDate(2010, 6, 1).addMonths(-i), newestFirst.at(i)};
    return rates;
}

QList<double> values(const QList<CurrencyRate>& rates)
{
    QList<double> list;
    for (const CurrencyRate& rate : rates)
        list << rate.rate.value_or(-1);
    return list;
}

TEST(Currencies, MonthsWithoutARateTakeThatOfTheMonthBefore)
{
    EXPECT_EQ(values(filledRates(months({{}, 46.0, {}, {}, 44.0, {}}))),
              QList<double>({46, 46, 44, 44, 44, 44}));
    const QList<CurrencyRate> all = rateMonths(Today);
    EXPECT_EQ(all.first().date, QDate(2010, 6, 30));
    EXPECT_EQ(all.last().date, QDate(1990, 1, 31));
    EXPECT_EQ(withNewMonths({{QDate(2010, 4, 30), 44.0}}, Today).size(), 3);
}

TEST(Currencies, OwnOnesAreKeptChangedAndDeleted)
{
    TestDatabase database = makeDatabase();
    TFIBXConnection& connection = database.connection();
    const QString code = saveCurrency(connection, "ANALYST", {}, " Plan Dollar ", months({50.0, {}, 45.0}));
    EXPECT_EQ(code, "2") << "codes are unique among all users";
    EXPECT_EQ(loadMoneyView(connection, code, "Mn.", Today).rateFor(201005), 45);

    EXPECT_EQ(saveCurrency(connection, "ANALYST", code, "Budget Dollar", months({60.0})), code);
    QStringList names;
    for (const Currency& currency : currencies(connection, "ANALYST"))
        names << currency.name;
    EXPECT_EQ(names, QStringList({"Budget Dollar", "US Dollar"}));
    EXPECT_EQ(values(currencyRates(connection, code)), QList<double>({60}));

    deleteCurrency(connection, "ANALYST", code);
    EXPECT_EQ(currencies(connection, "ANALYST").size(), 1);
    EXPECT_TRUE(currencyRates(connection, code).isEmpty());
    EXPECT_EQ(connection.selectValue("SELECT CURR_CODE FROM USERMAS").toString(), "S17")
        << "a default that is gone would leave every figure without a rate";
    EXPECT_EQ(saveCurrency(connection, "OTHER", {}, "Silver", months({60.0})), "3")
        << "what was saved in the deleted one would open in this one";
}

TEST(VarianceColumns, FollowTheFiguresShown)
{
    GridDocument grid(4, 5);
    grid.setFixedCols(1);
    grid.setColData(1, {.key = "new", .period = 201006});
    grid.setColData(2, {.key = "old", .period = 201005});
    setVariance(grid, 3, {.newer = "new", .older = "old"});
    const QStringList figures[] = {{"150", "200"}, {"-150", "-200"}, {"5", "0"}, {"NA", "200"}, {"7", "5"}};
    for (int row = 0; row < 5; ++row) {
        grid.setRowTexts(row, figures[row], 1);
        grid.setRowData(row, {.currOpt = row == 4 ? "R" : "B"});
    }
    const auto shown = [&] {
        QStringList texts;
        for (int row = 0; row < 5; ++row)
            texts << grid.text(3, row);
        return texts;
    };
    showMoney(grid, MoneyView());
    EXPECT_EQ(shown(), QStringList({"-25.0", "25.0", "-", "-", ""}));
    const RateTable rates({{QDate(2010, 5, 1), 1}, {QDate(2010, 6, 1), 2}}, Today);
    showMoney(grid, MoneyView("S1", "US$", "Cr.", rates));
    EXPECT_EQ(shown(), QStringList({"-62.5", "62.5", "-", "-", ""}));
    showMoney(grid, MoneyView());
    EXPECT_EQ(shown().first(), "-25.0");
}

TEST(VarianceColumns, CompareInTheWayThatTheirScreenAsksFor)
{
    const MoneyView dollars("S1", "US$", "Mn.",
                            RateTable({{QDate(2010, 5, 1), 1}, {QDate(2010, 6, 1), 2}}, Today));
    const struct
    {
        VarianceColumn how;
        const char* columnKind;
        const char* now;
        const char* before;
        const char* change;
        const char* inDollars;
    } cases[] = {
        {{}, "N", "150", "150", "0.0", "0.0"},
        {{}, "", "150", "150", "0.0", "-50.0"},
        {{.isDifference = true}, "", "150", "100", "50.0", "-250.0"},
        {{.newerMonths = 15}, "", "150", "100", "20.0", "-40.0"},
        {{.hasMarks = true}, "", "10", "-5", "  LP  ", "  LP  "},
        {{.hasMarks = true}, "", "-2", "8", "  PL  ", "  PL  "},
        {{.hasMarks = true}, "", "0", "-4", "100.0", "100.0"},
        {{.hasMarks = true}, "", "0", "0", "  -  ", "  -  "},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(QString("%1 after %2").arg(expected.now, expected.before).toStdString());
        GridDocument grid(4, 2);
        grid.setFixedCols(1);
        grid.setFixedRows(1);
        grid.setColData(1, {.key = "new", .currOpt = expected.columnKind, .period = 201006});
        grid.setColData(2, {.key = "old", .currOpt = expected.columnKind, .period = 201005});
        VarianceColumn how = expected.how;
        how.newer = "new";
        how.older = "old";
        setVariance(grid, 3, how);
        grid.setRowTexts(1, {expected.now, expected.before}, 1);
        grid.setRowData(1, {.currOpt = "B"});
        showMoney(grid, MoneyView());
        EXPECT_EQ(grid.text(3, 1), expected.change);
        showMoney(grid, dollars);
        EXPECT_EQ(grid.text(3, 1), expected.inDollars);
    }
}

} // namespace
