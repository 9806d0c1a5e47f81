#include "core/prices/risk.h"

#include "support/database/test_session.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

namespace {

// One price a day from the first of March 2026 on.
DayPrices series(const std::vector<double>& closes)
{
    DayPrices days;
    for (const double close : closes)
        days.push_back({.date = QDate(2026, 3, 1).addDays(qint64(days.size())), .close = close});
    return days;
}
const DateRange March{{2026, 3, 1}, {2026, 3, 31}};

} // namespace

TEST(ShareRisk, BetaOfSmallSeries)
{
    const std::vector<double> closes{100, 102, 101, 105, 104, 108, 107, 111, 109, 114};
    std::vector<double> tenfold;
    for (const double close : closes)
        tenfold.push_back(close * 10);
    struct Case
    {
        const char* what;
        std::vector<double> share, index;
        const char *beta, *sampleBeta;
    };
    const Case cases[] = {
        {"ten days alike: nine changes", tenfold, closes, "1.0000", "0.8889"},
        {"an index that stands still", closes, std::vector<double>(10, 100.0), "NA", "NA"},
        {"one change", {100, 110}, {100, 110}, "NA", "NA"},
        {"a price of nothing", {100, 0, 100, 110}, {100, 110, 120, 130}, "NA", "NA"},
        {"no common day", {}, closes, "NA", "NA"},
    };
    for (const Case& each : cases) {
        const ShareRisk risk(series(each.share), series(each.index));
        EXPECT_EQ(riskText(risk.beta(March)), each.beta) << each.what;
        EXPECT_EQ(riskText(risk.beta(March, Variance::Sample)), each.sampleBeta) << each.what;
    }
}

// Against what the database works out of the same prices.
TEST(ShareRisk, AgreesWithTheDatabase)
{
    TestSession session;
    struct Case
    {
        Exchange exchange;
        int index, company;
        DateRange dates;
        const char* table;
    };
    const Case cases[] = {
        {Exchange::Bse, SensexCode, 6, {{2025, 12, 30}, {2026, 12, 30}}, "DLYPRICEBSE"},
        {Exchange::Bse,
         NiftyCode,
         11,
         {{2022, 1, 1}, {2026, 12, 30}},
         "DLYPRICENSE"}, // stands on the NSE alone
        {Exchange::Bse,
         SensexCode,
         41,
         {{2025, 12, 30}, {2026, 12, 30}},
         "DLYPRICEBSE"}, // listed in November
    };
    for (const Case& each : cases) {
        const QString days =
            QString("FROM (SELECT S.\"RETURN\" AS R, "
                    "ROUND(100 * ROUND(S.\"CLOSE\", 2) / LAG(ROUND(S.\"CLOSE\", 2)) "
                    "OVER (ORDER BY S.\"DATE\") - 100, 2) AS S, "
                    "ROUND(100 * ROUND(I.\"CLOSE\", 2) / LAG(ROUND(I.\"CLOSE\", 2)) "
                    "OVER (ORDER BY S.\"DATE\") - 100, 2) AS I "
                    "FROM %1 S JOIN %1 I ON I.\"DATE\" = S.\"DATE\" AND I.CO_CODE = ? "
                    "WHERE S.CO_CODE = ? AND S.\"DATE\" BETWEEN ? AND ?) WHERE S IS NOT NULL")
                .arg(each.table);
        const SqlValues values{each.index, each.company, each.dates.first, each.dates.last};
        const TRecordSet expected =
            session->select("SELECT COVAR_POP(S, I) / VAR_POP(I), STDDEV_SAMP(R) " + days, values);
        const auto beta = CalcBeta(each.exchange, each.index, each.company, each.dates);
        ASSERT_TRUE(beta) << each.company;
        EXPECT_NEAR(*beta, expected.FieldAsFloat(0), 1e-6) << each.company;
        const Exchange exchange = exchangeOfIndex(each.index, each.exchange);
        const ShareRisk risk(readDays(exchange, each.company, each.dates),
                             readDays(exchange, each.index, each.dates));
        EXPECT_NEAR(risk.deviation(each.dates).value_or(0), expected.FieldAsFloat(1), 5e-5) << each.company;
    }
    // A share that came later than the range has no deviation for it; one of the exchange without it neither.
    const DateRange lastYear{{2025, 12, 30}, {2026, 12, 30}};
    EXPECT_FALSE(CalcBetaFromReturns(Exchange::Bse, SensexCode, 41, lastYear));
    EXPECT_TRUE(CalcBetaFromReturns(Exchange::Bse, SensexCode, 6, lastYear));
    EXPECT_FALSE(CalcBeta(Exchange::Nse, SensexCode, 53, lastYear));
}
