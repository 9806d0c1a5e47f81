/*
 * Checks the lists that span companies and are opened from a menu instead of from a company:
 * credit ratings, and commodities with their consumers, prices and production. One window serves a
 * whole test; its choices decide what go loads next, and a go with a choice missing adds a
 * message. Messages pile up through a test, so they are compared as one list in the order of the
 * calls. Row counts and names are taken from the database.
 */
#include "reports/window_money.h"
#include "support/screen_test.h"

namespace {

class AllCompanies : public ScreenTest
{
protected:
    // The request is empty because a menu entry knows no company. The result is null if the
    // routine yields something other than a GridWindow, which the tests assert before going on.
    GridWindow* openMenu(const QString& routine)
    {
        const ScreenResult result = desk.run(routine, {});
        desk.present(result);
        return dynamic_cast<GridWindow*>(result.window());
    }
    // Starts below the heading rows, so the result holds data cells only.
    static QStringList column(const GridDocument& grid, int column)
    {
        QStringList texts;
        for (int row = grid.fixedRows(); row < grid.rowCount(); ++row)
            texts << grid.text(column, row);
        return texts;
    }
};

TEST_F(AllCompanies, RatingsByFirstLetterOrByRating)
{
    GridWindow* window = openMenu("ShowCreditRatingScreen");
    ASSERT_TRUE(window);
    EXPECT_EQ(window->windowTitle().section("  (", 0, 0), "CREDIT RATING GENERAL");
    choose(window, "scbCombo1", "I");
    go(window);
    const QStringList names = column(window->document(), 0);
    // The names are sorted before LIST joins them, so order counts as well as content. A company
    // with several ratings appears once for each of them, as it does in the grid.
    EXPECT_EQ(
        names,
        database()
            .select("SELECT LIST(CO_NAME, '|') FROM (SELECT M.CO_NAME FROM RATINGDATA D JOIN MASTER M ON "
                    "M.CO_CODE = D.CO_CODE WHERE M.CO_NAME LIKE 'I%' ORDER BY M.CO_NAME)")
            .FieldAsString(0)
            .split('|'));

    choose(window, "scbcombo3", "Rating Wise");
    go(window);
    // Choosing a rating refills the list of agencies. With a single agency to choose from, it is
    // selected straight away.
    choose(window, "scbCombo1", "S-AA");
    auto* agencies = window->pnlBottom->get<ListCombo>("scbCombo2");
    EXPECT_EQ(agencies->texts(), QStringList({"Select", "Sthirata Credit Research"}));
    EXPECT_EQ(agencies->currentText(), "Sthirata Credit Research");
    choose(window, "scbCombo2", "Select");
    go(window);
    // The first message comes from the go before a rating was chosen, the second from the go after
    // the agency was set back to Select.
    EXPECT_EQ(messages.texts(), QStringList({"Select a Rating", "Select Rating Code"}));
    EXPECT_EQ(column(window->document(), 0), names) << "nothing has changed yet";

    choose(window, "scbCombo2", "Sthirata Credit Research");
    go(window);
    QStringList ratings = column(window->document(), 5);
    ratings.removeDuplicates();
    // After duplicates are removed a single entry must remain, so no row of another rating has
    // slipped in.
    EXPECT_EQ(ratings, QStringList("S-AA"));
    EXPECT_EQ(desk.windows().size(), 1);

    choose(window, "scbcombo3", "Company Wise");
    choose(window, "scbCombo1", "I");
    go(window);
    // The agency chosen in the rating view must not go on filtering here.
    EXPECT_EQ(column(window->document(), 0), names) << "of all agencies";
}

TEST_F(AllCompanies, ConsumersOfAProductOrOfItsGroup)
{
    GridWindow* window = openMenu("ShowCommoditiesScreen");
    ASSERT_TRUE(window);
    go(window);
    choose(window, "scbcombo3", "Products");
    go(window);
    choose(window, "scbCombo1", "Level1");
    go(window);
    // The choices are asked for from the outside in: the kind of list, then the level, then the
    // product.
    EXPECT_EQ(messages.texts(), QStringList({"Select an Option", "Select a Level", "Select a Product"}));

    choose(window, "scbCombo2", "Copper Wire");
    go(window);
    const QStringList group = column(window->document(), 3);
    // Level1 widens Copper Wire, 74081190, to its first two digits, so everything under 74
    // belongs. The test also holds for an empty list, which is why the rows are counted next.
    EXPECT_TRUE(
        std::all_of(group.begin(), group.end(), [](const QString& code) { return code.startsWith("74"); }));
    EXPECT_EQ(group.size(),
              database().selectValue("SELECT COUNT(*) FROM RAWPROD WHERE PRCODEN LIKE '74%'").toInteger());
    choose(window, "scbCombo1", "Level4");
    go(window);
    QStringList products = column(window->document(), 3);
    products.removeDuplicates();
    // Level4 keeps to the full eight digits of the product's own code.
    EXPECT_EQ(products, QStringList("74081190"));
}

TEST_F(AllCompanies, PricesAndProductionOfACommodity)
{
    GridWindow* window = openMenu("ShowCommoditiesScreen");
    ASSERT_TRUE(window);
    choose(window, "scbcombo3", "Commodity Price");
    // Prices need no second choice, so scbCombo2 must be hidden.
    EXPECT_EQ(window->pnlBottom->shownControls(), QStringList({"scbcombo3", "scbCombo1", "BtnGo"}));
    choose(window, "scbCombo1", "Sugar");
    go(window);
    EXPECT_EQ(window->document().text(1, 0), "Rs. per tonne");
    EXPECT_EQ(window->document().text(0, 1), "30/11/2026");
    // The newest price stands on top, and the month before it follows.
    EXPECT_EQ(window->document().text(0, 2), "31/10/2026");
    choose(window, "scbcombo3", "Commodity Production");
    choose(window, "scbCombo1", "Sugar");
    go(window);
    const Value year =
        database().selectValue("SELECT D.DATA FROM CDTYDATA D JOIN CDTYPROD P ON P.COMMCODE = "
                               "D.COMMCODE JOIN CDTYMAS M ON M.COMMCODE = D.COMMCODE WHERE P.TYPE = "
                               "'Q' AND M.COMMNAME = 'Sugar' AND D.\"DATE\" = '2026-03-31'");
    // The first heading is empty, so the dump begins with a tab. Just the heading and the newest
    // row are compared.
    EXPECT_EQ(window->document().dump().section('\n', 0, 1),
              "\tThousand tonnes\n31/03/2026\t" + year.toString());
}

} // namespace
