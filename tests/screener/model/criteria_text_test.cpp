#include "screener/model/statement/criteria_text.h"

#include "screener/screener_fixture.h"

namespace {

class CriteriaText : public ScreenerTest
{
protected:
    CriteriaText()
    {
        add("FINANCE - PROFIT AND LOSS ACCOUNT - Net Sales", "Latest", {"> 20000", "between 100 and 1000"});
        add("GENERAL - COMPANY - Sector", {}, {"like 'F%'", "Capital Goods"});
        add("SHARE PRICE - LATEST PRICES - Price Date", {}, {"> #1/12/2026#"});
    }
    int count() const { return rows().RecordCount(); }
};

TEST_F(CriteriaText, HoldsLikeTheCriteriaThatItWasMadeFrom)
{
    const int before = count();
    EXPECT_GT(before, 3);
    screen.criteriaText = criteriaTextOf(screen);
    screen.customCriteria = true;
    EXPECT_EQ(screen.criteriaText.section('\n', 0, 0).toStdString(),
              "( [TAG].[Net Sales] > 20000 Or [TAG].[Net Sales] between 100 and 1000 )");
    EXPECT_EQ(count(), before);
    screen.criteriaText.replace("\nAnd (", "\nAnd Not (");
    EXPECT_NE(count(), before);

    const QList<ScreenerColumn> read = withCriteriaOf(MarkedText(screen.criteriaText), screen.columns);
    EXPECT_EQ(read[0].criteria, screen.columns[0].criteria);
    EXPECT_EQ(read[1].criteria, QStringList({"LIKE 'F%'", "= 'Capital Goods'"}));
}

TEST_F(CriteriaText, FindsTheCriteriaHoweverTheyAreJoined)
{
    const std::pair<const char*, QStringList> texts[] = {
        {"([TAG].[Net Sales]>=100)", {">=100"}},
        {"[tag].[net sales] BETWEEN 10 OR 20 AND [TMASTER].[Sector] = 'Ships and (old) ports'",
         {"BETWEEN 10 AND 20"}},
        {"Not ([TAG].[Net Sales] in (1, 2) or [TAG].[Net Sales] = 3) and [TAG].[Net Sales] < 9",
         {"in (1, 2)", "= 3", "< 9"}},
        {"[TMASTER].[Sector] = 'x'", {"> 20000", "between 100 and 1000"}},
        {"[TAG].[Net Sales] * 3/2 > 100", {"> 100"}}};
    for (const auto& [text, criteria] : texts)
        EXPECT_EQ(withCriteriaOf(MarkedText(text), screen.columns)[0].criteria, criteria) << text;
    EXPECT_EQ(withCriteriaOf(MarkedText(texts[1].first), screen.columns)[1].criteria,
              QStringList("= 'Ships and (old) ports'"));
}

TEST_F(CriteriaText, TellsColumnsApartWhoseNamesBeginAlike)
{
    add(NetProfit, "Latest", {"> 5"});
    screen.columns[0].caption = "Sales";
    screen.columns.last().caption = "Sales left over";
    screen.columns = withCriteriaOf(MarkedText(criteriaTextOf(screen)), screen.columns);
    EXPECT_EQ(screen.columns[0].criteria, QStringList({"> 20000", "between 100 and 1000"}));
    EXPECT_EQ(screen.columns.last().criteria, QStringList("> 5"));
}

// Whoever goes back to the criteria of the columns finds there what was joined by hand.
TEST_F(CriteriaText, ColumnsAreComparedByTheirNamesInBothPlaces)
{
    add("SHARE PRICE - LATEST PRICES - Latest Price (BSE)");
    add("SHARE PRICE - LATEST PRICES - 52-Week High");
    add("SHARE PRICE - LATEST PRICES - Date of the 52-Week High");
    const QString text = "( [TLATESTEQC].[Latest Price (BSE)] < [TLATESTEQC].[52-Week High] * 0.8 )\n"
                         "And ( [TLATESTEQC].[Date of the 52-Week High] < [TLATESTEQC].[Price Date] )";
    for (ScreenerColumn& column : screen.columns)
        column.criteria.clear();
    screen.columns = withCriteriaOf(MarkedText(text), screen.columns);
    EXPECT_EQ(criteriaTextOf(screen).toStdString(), text.toStdString());
    EXPECT_EQ(count(), database()
                           .selectValue("SELECT COUNT(*) FROM LATESTEQC L JOIN LATFIN F ON F.CO_CODE = "
                                        "L.CO_CODE WHERE DLYPRICE < HIGH52 * 0.8 AND HIGHDATE < PRICEDATE")
                           .toInteger());
}

// Most companies pay no excise duty.
TEST_F(CriteriaText, DividesByNothing)
{
    add("FINANCE - PROFIT AND LOSS ACCOUNT - Less: Excise Duty");
    screen.customCriteria = true;
    for (const char* text : {"[TAG].[Net Sales] / [TAG].[Less: Excise Duty] > 0",
                             "[TAG].[Net Sales] > 0 And (0 < [TAG].[STO] / [TAG].[EXD])"}) {
        screen.criteriaText = text;
        EXPECT_EQ(count(),
                  database()
                      .selectValue("SELECT COUNT(*) FROM AG A JOIN LATFIN F ON F.CO_CODE = A.CO_CODE "
                                   "AND F.LATEST = A.YRC WHERE EXD > 0 AND STO - EXD > 0")
                      .toInteger())
            << text;
    }
}

TEST_F(CriteriaText, KeepsItsMarksAndFollowsTheCurrency)
{
    const QString stored = "([TAG].[Net Sales] > 100) <red>O</red><red>r</red> ([TMASTER].[Sector] = '100')";
    EXPECT_EQ(MarkedText(stored).text(), "([TAG].[Net Sales] > 100) Or ([TMASTER].[Sector] = '100')");
    EXPECT_EQ(MarkedText(stored).stored(), stored);
    screen.criteriaText = stored;
    changeCurrency(screen, MoneyView(), MoneyView("S17", "Rs.", "Mn.", {}));
    EXPECT_EQ(screen.criteriaText, QString(stored).replace("> 100", "> 1000.00"));
    screen.criteriaText = "[TAG].[Net Sales] / 12 > 100";
    changeCurrency(screen, MoneyView(), MoneyView("S17", "Rs.", "Mn.", {}));
    EXPECT_EQ(screen.criteriaText, "[TAG].[Net Sales] / 12 > 1000.00");
}

TEST_F(CriteriaText, FormulasInItBringTheirTables)
{
    screen.columns[0].criteria = {"> formula-Capital"};
    screen.columns[0].formulaCriteria = {"formula-Capital|([TBS1].[EQC] * 10)"};
    const int before = count();
    screen.criteriaText = criteriaTextOf(screen);
    screen.customCriteria = true;
    EXPECT_EQ(count(), before);
}

// Also in texts that were stored when both had one name.
TEST(CriteriaKeys, TellTwoKindsOfEventsApart)
{
    QList<ScreenerColumn> columns(2);
    for (int i = 0; i < 2; ++i) {
        columns[i].header = i == 0 ? "CORPORATE EVENTS - SPLIT" : "CORPORATE EVENTS - BONUS";
        columns[i].caption = "[Ex Date]";
        columns[i].sqlAlias = "TSEBINEW";
        columns[i].type = "D";
        columns[i].criteria = {"> 1.1.2020", "< 1.1.2010"};
    }
    columns[1].criteria = {"= 2.2.2022"};
    EXPECT_EQ(criteriaKeys(columns), QStringList({"[TSEBINEW].[Ex Date]", "[TSEBINEW].[Bonus - Ex Date]"}));
    ScreenerDefinition screen;
    screen.columns = columns;
    const QString text = criteriaTextOf(screen);
    for (const QString& stored : {text, QString(text).replace("Bonus - ", "")}) {
        const QList<ScreenerColumn> read = withCriteriaOf(MarkedText(stored), columns);
        EXPECT_EQ(read[0].criteria, QStringList({"> '1.1.2020'", "< '1.1.2010'"})) << stored.toStdString();
        EXPECT_EQ(read[1].criteria, QStringList({"= '2.2.2022'"})) << stored.toStdString();
    }
    columns[0].criteria.clear();
    EXPECT_EQ(withCriteriaOf(MarkedText("( [TSEBINEW].[Ex Date] > 1 )"), columns)[1].criteria,
              QStringList("> 1"));
}

} // namespace
