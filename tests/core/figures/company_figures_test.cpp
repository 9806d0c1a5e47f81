#include "core/figures/company_figures.h"

#include "support/database/test_database.h"
#include "support/expected_log.h"

#include <gtest/gtest.h>

namespace {

constexpr int Large = 6;
constexpr int WithGaps = 53;       // no accounts for 2020 and 2023, no results for June to December 2025
constexpr int WithLongerYear = 59; // December 2020, then March 2022
constexpr int New = 41;            // one quarter
constexpr int OnTheNse = 77, OnTheBse = 53; // alone
constexpr int WithoutConsolidated = WithGaps;

class CompanyFiguresTest : public testing::Test
{
protected:
    static void SetUpTestSuite() { s_database = sampleDatabaseCopy(); }
    static void TearDownTestSuite() { s_database.reset(); }
    static TFIBXConnection& database() { return s_database->connection(); }
    static double sql(const QString& text) { return database().selectValue(text).toDouble(); }

private:
    static inline std::unique_ptr<TestDatabase> s_database;
};

TEST_F(CompanyFiguresTest, FindsFiguresByPeriodInTheAccountsAskedFor)
{
    CompanyFigures standalone(database(), Large);
    CompanyFigures consolidated(database(), Large, Accounts::Consolidated);
    const struct
    {
        CompanyFigures& company;
        const char* column;
        int period;
        const char* sql;
    } cases[] = {
        {standalone, "AG.STO", 202503, "SELECT STO FROM AG WHERE CO_CODE = 6 AND YRC = 202503"},
        {consolidated, "AG.STO", 202503, "SELECT STO FROM CAG WHERE CO_CODE = 6 AND YRC = 202503"},
        {consolidated, "AG.NPAMI", 202503, "SELECT NPAMI FROM CAG WHERE CO_CODE = 6 AND YRC = 202503"},
        {standalone, "QUARTERLY.OPHYL", 202606,
         "SELECT OPHYL FROM QUARTERLY WHERE CO_CODE = 6 AND YRC = 202606"},
        {consolidated, "QUARTERLY.OPHYL", 202606,
         "SELECT OP FROM CONQUARTERLY WHERE CO_CODE = 6 AND YRC = 202606"},
        {consolidated, "HILOW.FACTOR", 202003, "SELECT FACTOR FROM HILOW WHERE CO_CODE = 6 AND YRC = 202003"},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.sql);
        const Number figure = expected.company.at(expected.period, expected.column);
        EXPECT_TRUE(figure);
        EXPECT_EQ(figure.value(), sql(expected.sql));
    }
    EXPECT_EQ(standalone.latest("LATESTEQC.MCAP").value(),
              sql("SELECT MCAP FROM LATESTEQC WHERE CO_CODE = 6"));
    EXPECT_EQ(standalone.latest("AG.NP").value(),
              sql("SELECT FIRST 1 NP FROM AG WHERE CO_CODE = 6 ORDER BY YRC DESC"));
    EXPECT_EQ(standalone.latest("DLYPRICEBSE.CLOSE").value(),
              sql("SELECT FIRST 1 \"CLOSE\" FROM DLYPRICEBSE WHERE CO_CODE = 6 ORDER BY \"DATE\" DESC"));
    EXPECT_TRUE(standalone.at(202501, "AG.STO").isMissing());
    EXPECT_THROW(standalone.at(202503, "AG.TURNOVER"), DatabaseError);
    // Half years and nine months end with the same month: no figure is that of the period.
    EXPECT_THROW(standalone.latest("SEGMENTRESULT.STO1"), DatabaseError);
}

TEST_F(CompanyFiguresTest, AddsQuartersThatFollowEachOther)
{
    CompanyFigures large(database(), Large);
    EXPECT_DOUBLE_EQ(large.lastQuarters(4, "QUARTERLY.STOHYL").value(),
                     sql("SELECT SUM(STOHYL) FROM QUARTERLY WHERE CO_CODE = 6 AND YRC > 202509"));
    EXPECT_DOUBLE_EQ(large.lastQuarters(4, "QUARTERLY.STOHYL", 202503).value(),
                     sql("SELECT STO - EXD FROM AG WHERE CO_CODE = 6 AND YRC = 202503"));

    CompanyFigures gaps(database(), WithGaps);
    EXPECT_TRUE(gaps.lastQuarters(4, "QUARTERLY.STOHYL").isMissing());
    EXPECT_DOUBLE_EQ(gaps.lastQuarters(4, "QUARTERLY.STOHYL", 0, true).value(),
                     sql("SELECT SUM(STOHYL) FROM QUARTERLY WHERE CO_CODE = 53 AND YRC > 202509"));

    CompanyFigures young(database(), New);
    EXPECT_TRUE(young.lastQuarters(2, "QUARTERLY.NPHYL").isMissing());
    EXPECT_TRUE(young.lastQuarters(2, "QUARTERLY.NPHYL", 0, true));
    CompanyFigures alone(database(), WithoutConsolidated, Accounts::Consolidated);
    EXPECT_TRUE(alone.lastQuarters(4, "QUARTERLY.NPHYL", 0, true).isMissing());
}

TEST_F(CompanyFiguresTest, TheYearBeforeIsTheOneThatEndedThen)
{
    CompanyFigures gaps(database(), WithGaps);
    EXPECT_EQ(gaps.yearBefore(202503), 202403);
    EXPECT_EQ(gaps.yearBefore(202403), 0);
    CompanyFigures longer(database(), WithLongerYear);
    EXPECT_EQ(longer.yearBefore(202203), 202012);
}

TEST_F(CompanyFiguresTest, PricesOfSomeMonths)
{
    CompanyFigures company(database(), Large);
    const PriceRange year = company.prices(202503, 202603);
    const QString days =
        " FROM DLYPRICEBSE WHERE CO_CODE = 6 AND \"DATE\" BETWEEN '04/01/2025' AND '03/31/2026'";
    EXPECT_EQ(year.high.value(), sql("SELECT MAX(\"CLOSE\")" + days));
    EXPECT_EQ(year.low.value(), sql("SELECT MIN(\"CLOSE\")" + days));
    EXPECT_NEAR(year.mean.value(), sql("SELECT AVG(\"CLOSE\")" + days), 1e-9);
    EXPECT_EQ(year.last.value(), sql("SELECT FIRST 1 \"CLOSE\"" + days + " ORDER BY \"DATE\" DESC"));
    EXPECT_TRUE(company.prices(199003, 199103).last.isMissing());
}

TEST_F(CompanyFiguresTest, SharesOfOneExchangeHaveItsPrices)
{
    CompanyFigures nse(database(), OnTheNse), bse(database(), OnTheBse), unlisted(database(), 35);
    EXPECT_EQ(
        nse.prices(202503, 202603).high.value(),
        sql("SELECT MAX(\"CLOSE\") FROM DLYPRICENSE WHERE CO_CODE = 77 AND \"DATE\" BETWEEN '04/01/2025' "
            "AND '03/31/2026'"));
    EXPECT_TRUE(bse.prices(202503, 202603, "DLYPRICENSE.CLOSE").high);
    EXPECT_EQ(quoted(nse, "LATESTEQC.MCAP").value(), sql("SELECT NSEMCAP FROM LATESTEQC WHERE CO_CODE = 77"));
    EXPECT_EQ(quoted(bse, "LATESTEQC.MCAP").value(), sql("SELECT MCAP FROM LATESTEQC WHERE CO_CODE = 53"));
    EXPECT_TRUE(quoted(unlisted, "LATESTEQC.MCAP").isMissing());
}

// It has made five shares of one in September 2023. Its profit of that quarter was 1 % to 30 % higher than a
// year before, and so were its earnings per share.
TEST_F(CompanyFiguresTest, ComparesFiguresPerShareInTodaysShares)
{
    CompanyFigures company(database(), Large);
    const auto ofQuarter = [](const char* column, int quarter) {
        return sql(
            QString("SELECT %1 FROM QUARTERLY WHERE CO_CODE = 6 AND YRC = %2").arg(column).arg(quarter));
    };
    const PerShare now = company.perShare(202309, "QUARTERLY.EPSHYL");
    const PerShare before = company.perShare(202209, "QUARTERLY.EPSHYL");
    EXPECT_DOUBLE_EQ(before.reported().value(), ofQuarter("EPSHYL", 202209));
    EXPECT_DOUBLE_EQ(before.today().value(), ofQuarter("EPSHYL", 202209) / 5);
    EXPECT_DOUBLE_EQ((now + before).reported().value(),
                     ofQuarter("EPSHYL", 202309) + ofQuarter("EPSHYL", 202209) / 5);
    const double profits = ofQuarter("NPHYL", 202309) / ofQuarter("NPHYL", 202209);
    EXPECT_NEAR((now / before).value(), profits, .001);
    EXPECT_NEAR(growth(now, before).value(), (profits - 1) * 100, .1);

    const auto shares = [&](int quarter) {
        return PeriodFigure::ofShares(company.at(quarter, "QUARTERLY.ANPHNS"), company.shareFactor(quarter));
    };
    EXPECT_NEAR(growth(shares(202309), shares(202209)).value(), 0, 1e-6);

    // At the end of a year its shares cost what the exchange was paid for them.
    const PriceRange paid = company.pricesPaid(202203, 202303);
    EXPECT_NEAR(paid.last.value(), sql("SELECT \"CLOSE\" FROM HILOW WHERE CO_CODE = 6 AND YRC = 202303"),
                .01);
    EXPECT_NEAR(paid.mean.value(), company.prices(202203, 202303).mean.value() * 5, 1e-6);
}

TEST_F(CompanyFiguresTest, FiguresPerShareComeWithTheirShares)
{
    CompanyFigures company(database(), Large);
    const ExpectedLog refused("perShare");
    EXPECT_TRUE(company.at(202503, "AG.EPS").isMissing());
    EXPECT_TRUE(company.latest("FINVIEW.CEPS").isMissing());
}

TEST(PerShare, IsNotAdjustedByAFactorThatNobodyKnows)
{
    for (const Number& factor : {Number(), Number::emptyField(), Number(0)}) {
        EXPECT_TRUE(PerShare(12, factor).adjusted().isMissing());
        EXPECT_EQ(PerShare(12, factor).today().value(), 12);
    }
}

} // namespace
