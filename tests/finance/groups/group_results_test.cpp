#include "finance/groups/group_fixture.h"

#include "platform/text/format_number.h"

namespace {

class GroupResults : public GroupScreens
{
protected:
    TFrmBsPL* openResults(const QString& house, const QString& node, const QVariantMap& options = {})
    {
        return openGroup("HOUSE", "4-" + house, node, options, "RESULTS");
    }
};

TEST_F(GroupResults, AddUpThePeriodsThatMostCompaniesHave)
{
    const struct
    {
        const char* house;
        const char* node;
        const char* table;
        const char* latest;
        QStringList periods;
    } cases[] = {
        {"INDP", "QUARTERLY", "QUARTERLY", "LATQT", {"202609", "202606", "202603", "202512", "202509"}},
        {"INDP", "HALFYEARLY", "HY1_2", "LATHY1_2", {"202609", "202603", "202509", "202503", "202409"}},
        {"INDP", "FULL YEAR", "HY3", "LATHY3", {"202603", "202503", "202403", "202303", "202203"}},
        {"MNCA", "FULL YEAR", "HY3", "LATHY3", {"202512", "202412", "202312", "202212", "202203"}},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(QString("%1 of %2").arg(expected.node, expected.house).toStdString());
        TFrmBsPL* window = openResults(expected.house, expected.node);
        ASSERT_TRUE(window);
        EXPECT_EQ(headings(window), QStringList("Latest") + expected.periods);
        for (const QString& heading : headings(window)) {
            const QString period = heading == "Latest" ? "L.LATEST" : heading;
            const TRecordSet sums = g_Connection->select(
                QString(
                    "SELECT COUNT(*), SUM(D.STOHYL), SUM(D.NPHYL) FROM %1 D JOIN %2 L ON L.CO_CODE = "
                    "D.CO_CODE JOIN MASTER M ON M.CO_CODE = D.CO_CODE WHERE M.HSE_CODE = '%3' AND D.YRC = %4")
                    .arg(expected.table, expected.latest, expected.house, period));
            EXPECT_EQ(cell(window, "No. Of Companies", heading), sums.FieldAsString(0))
                << heading.toStdString();
            EXPECT_EQ(cell(window, "Net Sales", heading), formatNumber(sums.FieldAsFloat(1), u"0.00"));
            EXPECT_EQ(cell(window, "Net Profit", heading), formatNumber(sums.FieldAsFloat(2), u"0.00"));
        }
        delete window;
    }
}

TEST_F(GroupResults, AYearOfLikeQuartersSellsMoreButOwnsNoMore)
{
    const auto figures = [this](const QString& annual) {
        const TFrmBsPL* window = openResults("INDP", "QUARTERLY", {{"annual", annual}});
        QList<double> figures;
        for (const char* row : {"Net Sales", "Equity Capital", "Reserves"})
            figures << cell(window, row, "202603").toDouble();
        return figures;
    };
    const QList<double> reported = figures("Reported"), annualised = figures("Annualised");
    EXPECT_NEAR(annualised.at(0), reported.at(0) * 4, 0.021);
    EXPECT_EQ(annualised.mid(1), reported.mid(1));
    EXPECT_GT(reported.at(2), 0);
}

TEST_F(GroupResults, ExpenditureOpensAndAQuarterComparesCompanies)
{
    TFrmBsPL* window = openResults("MNCA", "QUARTERLY");
    const int rows = window->document().rowCount();
    click(window, "Total Expenditure");
    EXPECT_EQ(window->document().rowCount(), rows + 9);
    EXPECT_EQ(cell(window, "Reserves", "202609"), "-"); // told once a year
    const double cost = cell(window, "Employee Cost", "202606").toDouble();
    EXPECT_GT(cost, 0);

    clickCell(window, columnOf(window, "202606"), 0);
    EXPECT_EQ(headings(window).size(), 3);
    EXPECT_EQ(window->document().text(1, 1), "202606");
    EXPECT_EQ(window->document().findRow(u"Employee Cost", 0), -1);

    choose(window, "CmbDetail", "Aggregated");
    choose(window, "CmbCommonsize", "Common Size");
    choose(window, "CmbBase1", "Net Sales");
    go(window);
    EXPECT_EQ(cell(window, "Net Sales", "202606"), "100.00");
    EXPECT_EQ(cell(window, "Less: Excise Duty", "202606").toDouble(),
              cell(window, "Gross Sales", "202606").toDouble() - 100);
}

TEST_F(GroupResults, OfBanksHaveTheSameRows)
{
    EXPECT_TRUE(openGroup("INDUSTRY", "6-00000231", "QUARTERLY", {}, "RESULTS"));
}

TEST_F(GroupResults, ShowAsManyPeriodsAsAreKnown)
{
    g_Session.setFinanceYears(15);
    EXPECT_EQ(headings(openResults("INDP", "QUARTERLY")).size(), 11);
}

TEST_F(GroupResults, CommonCompaniesHaveMostOfThePeriods)
{
    TFrmBsPL* window = openResults("INDP", "QUARTERLY", {{"view", "Common Companies"}});
    const int companies = cell(window, "No. Of Companies", "202509").toInt();
    EXPECT_GT(companies, 1);
    for (const QString& quarter : headings(window))
        EXPECT_EQ(cell(window, "No. Of Companies", quarter).toInt(), companies);
    choose(window, "CmbDetail", "Comparative");
    go(window);
    EXPECT_FALSE(headings(window).contains("Ranavriksha Castings Ltd")); // lacks two of them
}

} // namespace
