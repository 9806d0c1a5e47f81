/*
 * Checks the product lists of a letter and what they lead to: sellers and buyers, their averages,
 * ticked companies and outsourcers. Each test opens a list through follow and then reads front(),
 * which changes with the clicks. Where a count or an average is expected, it is mostly computed
 * from SELLERS and BUYERS by SQL.
 */
#include "sector/transfer/transfer_fixture.h"

namespace {

using ProductLists = TransferScreens;

TEST_F(ProductLists, LettersLeadToWhoSellsAndWhoBuysAProduct)
{
    follow(productsOf("A"));
    press<QToolButton>(front(), "tpbtnB");
    // Another letter fills the open window again and adds none.
    EXPECT_EQ(desk.windows().size(), 1);
    EXPECT_EQ(front()->caption().trimmed(), "TransferPricer  >>  Product List  >>  B Series");
    EXPECT_EQ(rowOf(front(), "Bauxite"), QStringList({"Bauxite", "-", "1", ""}));
    // Looked up once, because the cases below open the same list and find the product in the same
    // row.
    const int product = front()->document().findRow(u"Bars & Rods", 0);

    const auto companies = [](const char* side, const char* table) {
        // A company with several rows for the product counts once.
        const Value count = database().selectValue(
            QString("SELECT COUNT(DISTINCT CO_CODE) FROM %1 WHERE PRCODEN = '72142090'").arg(table));
        return QString(side) + " - " + count.toString();
    };
    const QString sellers = companies("Sellers", "SELLERS"), buyers = companies("Buyers", "BUYERS");

    // The boxes say what the name shows.
    struct Case
    {
        bool sellers, buyers;
        QString first, second;
    };
    for (const Case& one : {Case{true, true, sellers, buyers}, Case{true, false, sellers, ""},
                            Case{false, true, buyers, ""}, Case{false, false, "", ""}}) {
        // The case before may have left the companies in front, so each one starts from the list.
        follow(productsOf("B"));
        GridWindow* list = front();
        // The boxes are in row 1 of the headings, sellers in column 1 and buyers in column 2.
        list->document().setCheck(1, 1, one.sellers ? CellCheck::Ticked : CellCheck::Unticked);
        list->document().setCheck(2, 1, one.buyers ? CellCheck::Ticked : CellCheck::Unticked);
        clickCell(list, 0, product);
        for (const QString& title : {one.first, one.second})
            EXPECT_TRUE(title.isEmpty() || shows(title, 0)) << title.toStdString();
        EXPECT_EQ(shows(sellers, 0), one.sellers);
        EXPECT_EQ(shows(buyers, 0), one.buyers);
        // With both boxes empty there is nothing to open, and the list stays in front.
        EXPECT_EQ(front() == list, one.first.isEmpty());
    }
}

TEST_F(ProductLists, DigitsHaveAButtonOfTheirOwn)
{
    // The space at the end is part of the button's name.
    follow(productsOf("1-9 "));
    EXPECT_EQ(rowOf(front(), "6-APA"), QStringList({"6-APA", "-", "3", ""}));
    EXPECT_EQ(front()->document().rowCount(), 3); // two rows of headings
    follow(drugsOf("1-9 "));
    // Names that begin with a bracket are filed with the digits.
    EXPECT_TRUE(shows("(S)-Amlodipine", 0));
    EXPECT_TRUE(shows("{4-Hydroxy}benzoic Acid Esters", 0));
}

TEST_F(ProductLists, CompaniesOfAProductHaveTheirAverage)
{
    follow(companiesOf("19053100"));
    // Rounded to two decimals like the cells, so that the numbers are equal. VALUE is quoted
    // because it is an SQL keyword.
    const TRecordSet average = database().select(
        "SELECT CAST(AVG(QTY) AS NUMERIC(18, 2)), CAST(AVG(\"VALUE\") AS NUMERIC(18, 2)) FROM SELLERS WHERE "
        "PRCODEN = '19053100'");
    const QStringList shown = rowOf(front(), "Average", 1);
    EXPECT_EQ(shown.value(6).toDouble(), average.FieldAsFloat(0));
    EXPECT_EQ(shown.value(7).toDouble(), average.FieldAsFloat(1));
    EXPECT_TRUE(shows("Buyers Not Available", 0));

    follow(companiesOf("19053100", ProductSide::LargeSellers));
    EXPECT_TRUE(shows("Sellers Above 50% - 1", 0));
    // A list of large sellers leaves the buyers out altogether, without even the line that says
    // there are none.
    EXPECT_FALSE(shows("Buyers", 0));
}

TEST_F(ProductLists, TickedCompaniesStayTickedAndCountOnce)
{
    // Makes company 6 a buyer too. The loop ticks each row with its name, yet its code must come
    // out once.
    database().execute(
        "INSERT INTO BUYERS (CO_CODE, CO_NAME, PRCODEN) VALUES (6, 'Indravanta Electricals Ltd', "
        "'72142090')");
    follow(companiesOf("72142090"));
    GridDocument& grid = front()->document();
    for (int row = grid.fixedRows(); row < grid.rowCount(); ++row) {
        if (grid.text(1, row) == "Indravanta Electricals Ltd" || grid.text(1, row) == "Purvadisha Pumps Ltd")
            grid.setCheck(0, row, CellCheck::Ticked);
    }
    // Leaves for another list and returns, so the ticks have to outlast the filling of the grid.
    follow(productsOf("B"));
    follow(companiesOf("72142090"));
    QStringList codes;
    const QList<Selection> ticked = front()->tickedCompanies().value();
    for (const Selection& company : ticked)
        codes << company.code;
    EXPECT_EQ(codes, QStringList({"6", "89"}));
    database().execute("DELETE FROM BUYERS WHERE CO_CODE = 6 AND PRCODEN = '72142090'");
}

TEST_F(ProductLists, OutsourcersLeadToTheirActivitiesAndBack)
{
    follow({"BPO", {}});
    clickText("Animation");
    clickText("D'Mello Transcripts");
    // The apostrophe would end a quoted SQL text if the name were pasted into a query. The
    // identity keeps it and puts the name in capitals.
    EXPECT_EQ(front()->identity().hChild, "COMPANY ACTIVITY(D'MELLO TRANSCRIPTS)");
    clickText("Claims Processing");
    EXPECT_TRUE(shows("Anukriti Services", 1));
    follow(makersOf("3", "6-Mercaptopurine"));
    EXPECT_EQ(front()->document().text(0, 0), "No Data found");
}

} // namespace
