#include "reports/list/open_list.h"

#include "support/screen_test.h"

namespace {

// Lists of a few records of their own, opened from a node of the tree.
class Lists : public ScreenTest
{
protected:
    TfrmChild* open(const ListScreen& list, const QVariantMap& options = {})
    {
        desk.registry = {};
        static const ScreenNode nodes[] = {{"", "", "", "ShowBankers"}};
        desk.registry.add("ShowBankers", list);
        desk.registry.add({"GENERAL", nodes});
        return ScreenTest::open<TfrmChild>(requestFor(6, "GENERAL", "BANKERS", options));
    }
    static QString sqlOf(const QStringList& records)
    {
        QStringList selects;
        for (const QString& record : records)
            selects << "SELECT " + record + " FROM RDB$DATABASE";
        return selects.join(" UNION ALL ");
    }
};

TEST_F(Lists, FieldsSayHowTheyAreShown)
{
    const TfrmChild* window = open(
        {.sql = sqlOf(
             {"'Asha ' AS NAME, TIMESTAMP '2026-03-31' AS SINCE, 1200 AS SHARES, 0.5 AS PART, 'A' AS CODE",
              "'Ravi', NULL, 0, NULL, 'R'"}),
         .fields = {{"No", "#"},
                    {"Name", "NAME"},
                    {.heading = "Since", .column = "SINCE", .pattern = "MMM yyyy", .over = "Holding"},
                    {.heading = "Shares", .column = "SHARES", .over = "Holding", .zero = "nil"},
                    {"Part", "PART", "0.00"},
                    {.heading = "Code", .column = "CODE", .hidden = true}},
         .missing = "-"});
    ASSERT_TRUE(window);
    EXPECT_EQ(window->ProfGrid1->document().dump(), "No\tName\tHolding\t\tPart\n"
                                                    "\t\tSince\tShares\n"
                                                    "1\tAsha\tMar 2026\t1200\t0.50\n"
                                                    "2\tRavi\t-\tnil\t-\n");
    EXPECT_EQ(window->ProfGrid1->document().text(5, 3), "R");
}

TEST_F(Lists, OnlyListsHaveSeveralLinesInACell)
{
    const TfrmChild* window =
        open({.sql = "SELECT 'Bonus' || ASCII_CHAR(13) || ASCII_CHAR(10) || 'issue' AS REMARK, "
                     "'Steel' || ASCII_CHAR(10) || 'Zinc' AS METALS FROM RDB$DATABASE",
              .fields = {{"Remark", "REMARK"}, {.heading = "Metals", .column = "METALS", .isList = true}}});
    ASSERT_TRUE(window);
    EXPECT_EQ(window->ProfGrid1->document().text(0, 1), "Bonus issue");
    EXPECT_EQ(window->ProfGrid1->document().text(1, 1), "Steel\nZinc");
}

TEST_F(Lists, OneRecordFillsSeveralLines)
{
    const TfrmChild* window =
        open({.sql = sqlOf({"5 AS WSUM, 20 AS MSUM, 'Kolkata' AS WCITY, '' AS MCITY"}),
              .fields = {{}, {"Volume", "*SUM"}, {"City", "*CITY"}},
              .lines = {{"W", "Weekly"}, {"M", "Monthly"}, {.caption = "Cities"}, {"W"}, {"M"}, {}}});
    ASSERT_TRUE(window);
    EXPECT_EQ(window->ProfGrid1->document().dump(), "\tVolume\tCity\n"
                                                    "Weekly\t5\tKolkata\n"
                                                    "Monthly\t20\n"
                                                    "Cities\n"
                                                    "\t5\tKolkata\n")
        << "a line without any text is left out";
}

TEST_F(Lists, TheTotalIsThatOfTheLatestPeriodInAnyCurrency)
{
    TfrmChild* window =
        open({.sql = sqlOf({"'B' AS NAME, 202603 AS YRC, 150.5 AS COST, 7 AS SHARES", "'A', 202603, 49.5, 8",
                            "'C', 202503, 1000, 9"}),
              .fields = {{"Name", "NAME"},
                         {"Year", "YRC"},
                         {"Cost (Rs.)", "COST", "0.00", "B"},
                         {"Shares", "SHARES", "0"},
                         {.heading = "Cost Today", .column = "COST", .currOpt = "B", .isLatest = true}},
              .periodField = "YRC",
              .totals = {"COST", "SHARES"}});
    ASSERT_TRUE(window);
    GridDocument& grid = window->document();
    EXPECT_EQ(grid.dump().section('\n', -2), "Total 202603\t\t200.00\t15\t200\n");

    const MoneyView dollars = loadMoneyView(database(), "S1", "Mn.");
    changeMoney(*window, dollars);
    EXPECT_EQ(grid.text(2, 0), "Cost (US$)");
    EXPECT_NEAR(*grid.number(2, 4), 2000 / *dollars.rateFor(202603), 0.005);
    EXPECT_EQ(grid.text(1, 1), "202603");
    EXPECT_EQ(grid.text(3, 4), "15");
    EXPECT_NEAR(*grid.number(4, 3), 10000 / *dollars.rateFor(0), 0.005);

    window->ProfGrid1->sort(0, false);
    EXPECT_EQ(grid.text(0, 1) + grid.text(0, 3) + grid.text(0, 4), "ACTotal 202603");
}

TEST_F(Lists, CellsOpenWhatTheirRecordSays)
{
    QStringList opened;
    const auto show = [&opened](GridWindow&, const FieldReader& record) {
        opened << record.FieldByNameAsString("NOTES");
        return ScreenResult::nothing();
    };
    TfrmChild* window =
        open({.sql = sqlOf({"2026 AS YRC, 'b' AS NAME, 'Notes' AS MARK, 'first' AS NOTES",
                            "2026, 'a', 'Notes', 'second'", "2026, 'c', NULL, NULL"}),
              .fields = {{"Name", "NAME"}, {.heading = "More", .column = "MARK", .open = show}},
              .sections = {"YRC"}});
    ASSERT_TRUE(window);
    window->ProfGrid1->sort(0, false);
    for (int row = 0; row < window->document().rowCount(); ++row) {
        clickCell(window, 0, row);
        clickCell(window, 1, row);
    }
    EXPECT_EQ(opened, QStringList({"second", "first"}));
}

// Without a button a choice is followed at once. What leads nowhere leaves list and bar as they were.
TEST_F(Lists, ChoicesAreBoundAndKept)
{
    TfrmChild* window =
        open({.sql = "SELECT BNK_NAME FROM BANKMAS WHERE BNK_CODE = :BANKCODE",
              .fields = {{"Bank", "BNK_NAME"}},
              .choices = {{.list = "cmbBank",
                           .option = "bank",
                           .entries = {"None"},
                           .sql = "SELECT BNK_NAME, BNK_CODE FROM BANKMAS ORDER BY BNK_CODE"}},
              .go = ""},
             {{"bank", "Kaveri"}, {"bankCode", "B101"}});
    ASSERT_TRUE(window);
    EXPECT_EQ(window->pnlBottom->shownControls(), QStringList("cmbBank"));
    auto* list = window->pnlBottom->get<ListCombo>("cmbBank");
    EXPECT_EQ(list->code(), "B101");
    const QString third = list->itemText(3);
    choose(list, third);
    EXPECT_EQ(window->document().text(0, 1), third);
    choose(list, "None");
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
    EXPECT_EQ(window->document().text(0, 1), third);
    EXPECT_EQ(list->currentText(), third);
}

TEST_F(Lists, WithoutRecordsNothingOpensButWhatMayBeEmpty)
{
    ListScreen list{.sql = "SELECT CO_CODE FROM MASTER WHERE CO_CODE = :CODE AND 1 = 0",
                    .fields = {{"Code", "CO_CODE"}}};
    EXPECT_FALSE(open(list));
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
    EXPECT_TRUE(desk.windows().isEmpty());

    list.opensEmpty = true;
    const TfrmChild* window = open(list);
    ASSERT_TRUE(window);
    EXPECT_EQ(window->ProfGrid1->document().dump(), "Code\n");
}

} // namespace
