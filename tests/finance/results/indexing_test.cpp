#include "finance/finance_fixture.h"

#include "platform/text/format_number.h"
#include "reports/window_money.h"

namespace {

class Indexing : public FinanceScreens
{
protected:
    TFrmBsPL* openIndexing(int company, const QString& parent, const QVariantMap& options = {},
                           const QString& screen = "INDEXING")
    {
        return dynamic_cast<TFrmBsPL*>(openBelow(parent, screen, company, options));
    }
    static QString headings(const GridWindow* window)
    {
        return window->ProfGrid1->document().dump().section('\n', 0, 0).section('\t', 1).replace('\t', ' ');
    }
};

TEST_F(Indexing, EachViewHasItsOwnMarks)
{
    const auto set = [&](const QString& table, const QList<std::pair<int, const char*>>& incomes) {
        for (const auto& [period, income] : incomes)
            database().execute(QString("UPDATE %1 SET OINCHYL = %2 WHERE CO_CODE = 17 AND YRC = %3")
                                   .arg(table, income)
                                   .arg(period));
    };
    set("QUARTERLY", {{202609, "150"}, {202606, "100"}, {202603, "0"}, {202512, "-50"}, {202509, "NULL"}});
    set("HY3", {{202603, "150"}, {202503, "100"}, {202403, "0"}, {202303, "-50"}, {202203, "NULL"}});

    const struct
    {
        const char* parent;
        const char* view;
        const char* base;
        const char* figures;
        const char* unit;
    } cases[] = {
        {"QUARTERLY", "Actual", "", "150.00|100.00|-|-50.00", "Rs. in Cr."},
        {"QUARTERLY", "SG Index", "202606", "150.00|100.00|-|-50.00", "202606 = 100"},
        {"QUARTERLY", "SG Index", "202512", "300.00|200.00|-|-100.00", "202512 = 100"},
        {"QUARTERLY", "SG Index", "202603", "UD|UD|-|UD", "202603 = 100"},
        {"QUARTERLY", "CAGR Index", "202606", "506.25|100.00|-|UD", "202606 = 100"},
        {"QUARTERLY", "CAGR Index", "202512", "UD|UD|-|-100.00", "202512 = 100"},
        {"QUARTERLY", "CAGR Index", "202603", "||-|", "202603 = 100"},
        {"QUARTERLY", "Q - o - Q (Actual)", "", "50.00|100.00|50.00|-", "Rs. in Cr."},
        {"QUARTERLY", "Q - o - Q (%)", "", "50.00|UD|UD|UD", "% change"},

        {"FULL YEARLY", "Actual", "", "150.00|100.00|-|-50.00", "Rs. in Cr."},
        {"FULL YEARLY", "SG Index", "202503", "150.00|100.00|-|UD", "202503 = 100"},
        {"FULL YEARLY", "SG Index", "202403", "||-|", "202403 = 100"},
        {"FULL YEARLY", "CAGR Index", "202503", "150.00|100.00|-|UD", "202503 = 100"},
        {"FULL YEARLY", "FY - o - FY (%)", "", "50.00|UD|UD|UD", "% change"},
    };
    for (const auto& expected : cases) {
        for (const char* order : {"Desc", "Asc"}) {
            SCOPED_TRACE(QString("%1 %2 %3").arg(expected.parent, expected.view, order).toStdString());
            g_FinSortOrder = order;
            g_Session.settings.financeYears = expected.parent == QString("QUARTERLY") ? 1 : 4;
            const TFrmBsPL* window =
                openIndexing(17, expected.parent, {{"view", expected.view}, {"base", expected.base}});
            QStringList texts = QString(expected.figures).split('|');
            if (order == QString("Asc"))
                std::reverse(texts.begin(), texts.end());
            EXPECT_EQ(figures(window, "Other Income"), texts.join(' '));
            EXPECT_EQ(window->ProfGrid1->document().text(0, 0), expected.unit);
            delete window;
        }
    }
}

// In today's shares: company 6 has split them in 2023.
TEST_F(Indexing, TrailingEarningsAddTheFourQuartersUpToTheirColumn)
{
    const auto earnings = [&](int company, int last) {
        const Value sum =
            database().selectValue("SELECT IIF(COUNT(*) = 4, SUM(CAST(Q.EPSHYL / H.FACTOR AS "
                                   "NUMERIC(15, 2))), NULL) FROM QUARTERLY Q JOIN HILOW H ON "
                                   "H.CO_CODE = Q.CO_CODE AND H.YRC = Q.YRC WHERE Q.CO_CODE = ? "
                                   "AND Q.YRC <= ? AND Q.YRC > ? - 100",
                                   {company, last, last});
        return sum.isNull() ? QString() : formatNumber(sum.toDouble(), u"0.00");
    };
    for (const char* order : {"Desc", "Asc"}) {
        g_FinSortOrder = order;
        for (const int company : {6, 41, 53}) { // new, and with three quarters missing
            const TFrmBsPL* window = openIndexing(company, "QUARTERLY");
            QStringList expected;
            for (const QString& period : headings(window).split(' '))
                expected << earnings(company, period.toInt());
            EXPECT_EQ(figures(window, "EPS TTM (Unit Curr.)"), expected.join(' ')) << company;
            delete window;
        }
    }
    g_FinSortOrder = "Desc";
    const TFrmBsPL* window = openIndexing(6, "QUARTERLY", {{"view", "SG Index"}, {"base", "202509"}});
    EXPECT_EQ(figures(window, "EPS TTM (Unit Curr.)").section(' ', -20, -20),
              formatNumber(earnings(6, 202609).toDouble() / earnings(6, 202509).toDouble() * 100, u"0.00"));
    for (const char* parent : {"HALF YEARLY", "FULL YEARLY"})
        EXPECT_EQ(openIndexing(6, parent)->document().findRow(u"EPS TTM (Unit Curr.)", 0), -1);
}

// Nine months and years are in the same books as halves; a half and a year end in the same month.
TEST_F(Indexing, HalvesAreHalves)
{
    g_Session.settings.financeYears = 2;
    TFrmBsPL* window = openIndexing(6, "HALF YEARLY");
    EXPECT_EQ(headings(window), "202609 202603 202509 202503");
    click(window, "Total Expenditure");
    const auto expected = [&](const QString& field) {
        TRecordSet halves =
            database().select("SELECT " + field +
                              " FROM HYREPORTED WHERE CO_CODE = 6 AND NOOFMONTHS < 3 AND YRC >= 202503 "
                              "ORDER BY YRC DESC");
        QStringList texts;
        for (; !halves.Eof(); halves.MoveNext())
            texts << formatNumber(halves.FieldAsFloat(0), u"0.00");
        return texts.join(' ');
    };
    EXPECT_EQ(figures(window, "Net Sales"), expected("STOHYL"));
    EXPECT_EQ(figures(window, "Raw Materials Consumed"), expected("RMC"));
    delete window;

    // The second half of a year is compared with its first.
    window = openIndexing(6, "HALF YEARLY", {{"view", "HY - o - HY (Actual)"}});
    const QStringList sales = expected("STOHYL").split(' ');
    EXPECT_EQ(figures(window, "Net Sales").section(' ', 1, 1),
              formatNumber(sales.at(1).toDouble() - sales.at(2).toDouble(), u"0.00"));
}

TEST_F(Indexing, AMissingQuarterIsNotSkipped)
{
    // Nothing between March 2025 and March 2026.
    g_Session.settings.financeYears = 1;
    const TFrmBsPL* window = openIndexing(53, "QUARTERLY", {{"view", "Q - o - Q (%)"}});
    EXPECT_EQ(headings(window), "202609 202606 202603 202503");
    EXPECT_EQ(figures(window, "Net Sales").section(' ', 2, 2), "NA");
    EXPECT_NE(figures(window, "Net Sales").section(' ', 3, 3), "NA");
}

TEST_F(Indexing, TheOptionBarLeadsFromViewToView)
{
    database().execute(
        "UPDATE CONRESULT_INDEX_DISP_FMT SET DISPLAY_DETAILED = 'F' WHERE DISPLAYNAME = 'Interest'");
    TFrmBsPL* window = openIndexing(6, "QUARTERLY", {}, "INDEXING CONSOLIDATED");
    EXPECT_EQ(window->document().findRow(u"Interest", 0), -1);
    EXPECT_EQ(window->pnlBottom->shownControls(), QStringList({"CmbCommonsize", "Button1"}));
    choose(window, "CmbCommonsize", "SG Index");
    EXPECT_EQ(window->pnlBottom->shownControls(), QStringList({"CmbCommonsize", "CmbBase", "Button1"}));
    EXPECT_EQ(window->choice("CmbBase"), "202509") << "the fifth newest";
    choose(window, "CmbBase", "202412");
    go(window);
    EXPECT_EQ(window->document().text(0, 0), "202412 = 100");
    const double now =
        database().selectValue("SELECT NP FROM CONQUARTERLY WHERE CO_CODE = 6 AND YRC = 202609").toDouble();
    const double then =
        database().selectValue("SELECT NP FROM CONQUARTERLY WHERE CO_CODE = 6 AND YRC = 202412").toDouble();
    EXPECT_EQ(figures(window, "Net Profit").section(' ', 0, 0), formatNumber(now / then * 100, u"0.00"));

    choose(window, "CmbCommonsize", "Q - o - Q (Actual)");
    go(window);
    EXPECT_GT(window->document().findRow(u"Interest", 0), 0) << "changes have every row of the layout";
    EXPECT_EQ(window->caption(), "  QUARTERLY >> INDEXING CONSOLIDATED - Q - o - Q (Actual) >> Company 6");

    // Each figure at the rate of its time.
    const MoneyView dollars = loadMoneyView(database(), "S1", "Cr.");
    changeMoney(*window, dollars);
    const double before =
        database().selectValue("SELECT NP FROM CONQUARTERLY WHERE CO_CODE = 6 AND YRC = 202606").toDouble();
    EXPECT_EQ(figures(window, "Net Profit").section(' ', 0, 0),
              formatNumber(now / *dollars.rateFor(202609) - before / *dollars.rateFor(202606), u"0.00"));
}

} // namespace
