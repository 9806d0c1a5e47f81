#include "core/figures/segment_figures.h"

#include "support/database/test_database.h"

#include <gtest/gtest.h>

namespace {

// Cement moves to the second place in September, Power ends, Paper begins, and "Others" stands there twice.
TEST(SegmentFigures, AreFoundByNameAndPeriod)
{
    QString columns = "CO_CODE INTEGER, YRC INTEGER, RTYPE CHAR(1), SEGTYPE INTEGER, ISR DOUBLE PRECISION";
    for (int i = 1; i <= 10; ++i)
        columns += QString(", STOSEG%1 VARCHAR(20), STO%1 DOUBLE PRECISION").arg(i);
    const QString insert = "INSERT INTO SEGMENTRESULT (CO_CODE, YRC, RTYPE, SEGTYPE, ISR, STOSEG1, STO1, "
                           "STOSEG2, STO2, STOSEG3, STO3, STOSEG10, STO10) VALUES ";
    TestDatabase database(
        {"CREATE TABLE SEGMENTRESULT (" + columns + ")",
         insert + "(1, 202606, 'Q', 1, 5, 'Cement', 70, 'Power', 20, 'Others', 10, '', 0)",
         insert + "(1, 202609, 'Q', 1, NULL, 'Paper', 30, ' cement', 80, 'Others', 4, 'Others', 6)",
         insert + "(1, 202612, 'Q', 1, 0, 'Paper', NULL, NULL, 0, NULL, 0, NULL, 0)",
         insert + "(1, 202609, 'H', 1, 9, 'Cement', 150, NULL, 0, NULL, 0, NULL, 0)",
         insert + "(1, 202609, 'Q', 2, 9, 'India', 120, NULL, 0, NULL, 0, NULL, 0)"});
    EXPECT_EQ(segmentKinds(database.connection(), 1, "SEGMENTRESULT"), QList({1, 2}));
    EXPECT_EQ(segmentKinds(database.connection(), 1, "SEGMENTRESULT", "H"), QList({1}));

    SegmentFigures segments(database.connection(), 1, {.name = "SEGMENTRESULT", .results = "Q"});
    const SegmentItem sales = segmentItem("STOSEG", "STO");

    ASSERT_EQ(segments.periods().size(), 3);
    EXPECT_EQ(segments.periods().first().period, 202612);
    EXPECT_EQ(segments.names(sales, {202609, 202603, 202606}),
              QStringList({"Paper", "cement", "Others", "Power"}));
    const struct
    {
        const char* segment;
        std::optional<double> june, september, december;
    } cases[] = {
        {"Cement", 70, 80, {}}, {"Power", 20, {}, {}}, {"Others", 10, 10, {}}, {"Paper", {}, 30, {}}};
    const auto known = [](const Number& figure) {
        return figure ? std::optional(figure.value()) : std::nullopt;
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.segment);
        EXPECT_EQ(known(segments.figure(sales, expected.segment, 202606)), expected.june);
        EXPECT_EQ(known(segments.figure(sales, expected.segment, 202609)), expected.september);
        EXPECT_EQ(known(segments.figure(sales, expected.segment, 202612)), expected.december);
    }
    EXPECT_EQ(known(segments.total(sales, 202609)), 120);
    EXPECT_TRUE(segments.total(sales, 202603).isMissing());
    EXPECT_EQ(known(segments.figure("ISR", 202606)), 5);
    EXPECT_FALSE(segments.figure("ISR", 202609));
}

} // namespace
