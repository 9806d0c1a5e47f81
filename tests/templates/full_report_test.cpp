#include "support/expected_log.h"
#include "support/screen_test.h"

namespace {

constexpr struct
{
    const char* node;
    const char* prefix; // of the tables of accounts
} Reports[] = {{"SCHEDULEFMTNOSTREL~", ""}, {"CONSCHEDULEFMTNOSTREL~", "C"}};

class FullReport : public ScreenTest
{
protected:
    const GridDocument& report(int company, const char* node = Reports[0].node)
    {
        auto* window = open(requestFor(company, "CUSTOMISED SCREENS", node));
        if (!window)
            throw std::runtime_error("No report opened.");
        return window->document();
    }
    // The first such row from a heading on.
    static std::optional<double> figure(const GridDocument& grid, int column, const char* heading,
                                        const char* caption)
    {
        const int row = grid.findRow(QString(caption), 0, grid.findRow(QString(heading), 0));
        return row < 0 ? std::nullopt : grid.number(column, row);
    }
    static int columnOf(const GridDocument& grid, int year)
    {
        for (int column = 1; column < grid.colCount(); ++column) {
            if (grid.text(column, 1) == QString::number(year))
                return column;
        }
        return -1;
    }
};

TEST_F(FullReport, AgreesWithTheStatements)
{
    constexpr struct
    {
        const char* heading;
        const char* caption;
        const char* sql;
    } figures[] = {
        {"PBIT", "Tax", "TAX + COALESCE(FBTAX, 0) + DEFTAX"},
        {"PBIT", "PAT", "NP"},
        {"P/L ACCOUNT", "Tax", "TAX + COALESCE(FBTAX, 0) + DEFTAX"},
        {"P/L ACCOUNT", "NI-reported", "NP"}, // of a group without what belongs to minorities
        {"Balance Sheet", "Cash", "CASH"},
        {"Balance Sheet", "Liablities", "SHARECAP + RESTOT + SLOAN + TOTOLOAN"},
        {"Cash Flow", "Closing cash", "CASH"},
    };
    for (const auto& [node, prefix] : Reports) {
        for (const int company : {6, 11, 29, 41, 53, 59, 89}) {
            const GridDocument& grid = report(company, node);
            for (TRecordSet years = database().select(
                     QString("SELECT FIRST 7 YRC FROM %1AG WHERE CO_CODE = ? ORDER BY YRC DESC").arg(prefix),
                     {company});
                 !years.Eof(); years.MoveNext()) {
                const int year = years.FieldAsInteger(0);
                const int column = columnOf(grid, year);
                ASSERT_GT(column, 0) << company << " " << year;
                for (const auto& [heading, caption, sql] : figures) {
                    QString expression = sql;
                    if (*prefix && expression.startsWith("SHARECAP"))
                        expression += " + MININTL";
                    if (*prefix && QLatin1String(caption) == "NI-reported")
                        expression = "NPAMI";
                    const double expected =
                        database()
                            .selectValue(QString("SELECT (%1) * 10 FROM %2AG WHERE CO_CODE = ? AND YRC = ?")
                                             .arg(expression, prefix),
                                         {company, year})
                            .toDouble();
                    EXPECT_NEAR(figure(grid, column, heading, caption).value_or(qQNaN()), expected, 0.05)
                        << prefix << " " << company << " " << year << " " << caption;
                }
            }
        }
    }
}

// All that came in and went out is the change in cash, so that each has its right sign.
TEST_F(FullReport, CashFlowAddsUp)
{
    for (const auto& [node, prefix] : Reports) {
        const GridDocument& grid = report(6, node);
        for (int column = 1; column < grid.colCount(); ++column) {
            const auto flow = [&](const char* caption) {
                return figure(grid, column, "Cash Flow", caption).value_or(0);
            };
            const double change = flow("Change in cash");
            EXPECT_NE(change, 0);
            EXPECT_NEAR(flow("FCF") + flow("Chg in Equity") + flow("Chg in Debt") +
                            flow("Minorities & Other") + flow("Dividend"),
                        change, 0.05);
            EXPECT_NEAR(flow("Closing cash") - flow("Opening cash"), change, 0.05);
        }
    }
}

// The margins themselves are shown in tenths of a per cent.
TEST_F(FullReport, GrowthOfTheMarginIsThatOfTheExactOne)
{
    const double growth =
        database()
            .selectValue(
                "SELECT (N.NP / (N.STO - N.EXD) / (B.NP / (B.STO - B.EXD)) - 1) * 100 FROM AG N JOIN AG "
                "B ON B.CO_CODE = N.CO_CODE AND B.YRC = 202503 WHERE N.CO_CODE = 6 AND N.YRC = 202603")
            .toDouble();
    EXPECT_NEAR(figure(report(6), 1, "Net Margin", "YoY").value_or(qQNaN()), growth, 0.0051);
}

// Company 6 split its shares in September 2023.
TEST_F(FullReport, PriceEarningsRunOnAcrossASplit)
{
    const GridDocument& grid = report(6);
    for (const auto& [year, factor] : {std::pair(202303, 5), std::pair(202403, 1)}) {
        const double expected =
            database()
                .selectValue("SELECT MAX(P.\"CLOSE\") / MAX(A.EPS) FROM DLYPRICEBSE P JOIN AG A ON "
                             "A.CO_CODE = P.CO_CODE AND A.YRC = ? WHERE P.CO_CODE = 6 AND P.\"DATE\" BETWEEN "
                             "? AND ?",
                             {year, QDate(year / 100 - 1, 4, 1), QDate(year / 100, 3, 31)})
                .toDouble() *
            factor;
        const double shown = figure(grid, columnOf(grid, year), "Valuation", "P/E-High").value_or(qQNaN());
        EXPECT_NEAR(shown / expected, 1, 0.001) << year;
        EXPECT_LT(shown, 40) << year;
    }
}

TEST_F(FullReport, SharesOnTheNseAloneHaveItsPrices)
{
    const GridDocument& grid = report(77);
    const double highest = database()
                               .selectValue("SELECT MAX(\"CLOSE\") FROM DLYPRICENSE WHERE CO_CODE = 77 AND "
                                            "\"DATE\" BETWEEN '4/1/2025' AND '3/31/2026'")
                               .toDouble();
    const auto latest = [&](const char* heading, const char* caption) {
        return figure(grid, 1, heading, caption).value_or(qQNaN());
    };
    EXPECT_NEAR(latest("Valuation", "P/B-high"), highest / latest("Ratios", "BVPS"), 0.005);
}

TEST_F(FullReport, MissingYearsLeaveFlowsEmpty)
{
    const GridDocument& grid = report(53); // no accounts for 2023
    const int column = columnOf(grid, 202403);
    EXPECT_TRUE(figure(grid, column, "P/L ACCOUNT", "Net Sales"));
    EXPECT_TRUE(figure(grid, column, "Valuation", "P/E-High"));
    for (const char* caption : {"CFO", "FCF", "Change in cash", "ROE"}) {
        EXPECT_TRUE(figure(grid, 1, "Cash Flow", caption)) << caption;
        EXPECT_FALSE(figure(grid, column, "Cash Flow", caption)) << caption;
    }
}

TEST_F(FullReport, CompanyWithoutAccountsHasCaptions)
{
    const GridDocument& grid = report(35, Reports[1].node);
    EXPECT_EQ(grid.colCount(), 1);
    for (const char* caption : {"Revenues", "Net Sales", "Minority", "Closing cash", "P/B-Low"})
        EXPECT_GT(grid.findRow(QString(caption), 0), 0) << caption;
    report(35, Reports[1].node);
    EXPECT_EQ(desk.windows().size(), 1);
}

// Takes tables away: on a database of its own.
TEST(ReportsWithoutATable, ShowWhatElseThereIs)
{
    TestSession session;
    RoutingDesk desk;
    const ExpectedLog refused("CBS1|BOARDNEW|CONQUARTERLY");
    for (const char* table : {"CBS1", "BOARDNEW", "CONQUARTERLY"})
        session->execute("DROP TABLE " + QString(table));
    const auto show = [&desk](const QString& node) -> const GridDocument& {
        const QString request = "COMPANY|CUSTOMISED SCREENS|%1|6|Company 6|CUSTOMISED SCREENS|Report";
        return dynamic_cast<GridWindow&>(*desk.open(requestFrom(request.arg(node))).window()).document();
    };
    const auto latest = [](const GridDocument& grid, const char16_t* block, const char16_t* caption) {
        return grid.number(1, grid.findRow(caption, 0, grid.findRow(block, 0)));
    };
    const GridDocument& report = show(Reports[1].node);
    const int profits = report.findRow(u"Balance Sheet", 0) - 2;
    EXPECT_TRUE(report.text(0, profits).startsWith("Profit and Loss Account could not be read"))
        << report.text(0, profits).toStdString();
    EXPECT_TRUE(latest(report, u"Balance Sheet", u"Net Fixed Assets"));
    EXPECT_TRUE(latest(report, u"Cash Flow", u"Closing cash"));
    EXPECT_FALSE(latest(report, u"Ratios", u"ROCE")) << "segments have a profit before tax, too";

    const GridDocument& profile = show("SCHEDULEFMTTIVANE~SCHEDULEDETTIVANE");
    const int group = profile.findRow(u"Consolidated Accounts", 0);
    EXPECT_TRUE(profile.text(1, profile.findRow(u"Net Sales", 0, group)).startsWith("Results could not"));
    EXPECT_TRUE(profile.number(3, profile.findRow(u"Net Sales", 0, group))) << "of years";
    EXPECT_TRUE(latest(profile, u"Fund Flow Statement", u"Total Inflow"));
    EXPECT_TRUE(latest(profile, u"Competitors Name :", u"Sales"));
    EXPECT_LT(profile.findRow(u"TOP MANAGEMENT", 0), 0);
}

} // namespace
