/*
 * Walks the classification by clicks, from a searched word or a section down to companies and back
 * up. Each click looks for its text in the window then in front, so the clicks form one path and
 * can't be reordered. Where a window must be used again, its pointer is kept and compared with
 * front().
 */
#include "sector/transfer/transfer_fixture.h"

namespace {

using Classification = TransferScreens;

TEST_F(Classification, FromAWordDownToCompaniesAndBackToTheSameSearch)
{
    follow(productsOf("A"));
    front()->findChild<QLineEdit*>("TxtAlpha")->setText("steel");
    // Word and scope have to be set before the button starts the search.
    press<QRadioButton>(front(), "AllrBtn");
    press<QPushButton>(front(), "BtnAlpha");
    const GridWindow* search = front();
    clickText("Steel Plates"); // the product in its chapter
    clickText("Steel Plates"); // its companies
    EXPECT_TRUE(shows("Buyers - 3", 0));
    clickText("Iron and Steel"); // the section's chapters
    clickText("Articles of Iron or Steel");
    clickText("Base Metals"); // up
    // Going up from the top level returns to the search already open and doesn't make a second
    // one.
    EXPECT_EQ(front(), search);
    EXPECT_EQ(front()->document().text(0, 0), "Sellers and Buyers of Products");

    clickText("Steel - Large"); // an activity
    clickText("Steel - Large");
    EXPECT_TRUE(shows("Rohitashikhar Steel Ltd", 1));
    clickText("Manufacturing");
    EXPECT_EQ(front(), search);

    // Another word fills the same window.
    follow(wordSearch("HS", "sugar"));
    EXPECT_EQ(front(), search);
    EXPECT_TRUE(shows("Sugar Cane", 2));
}

TEST_F(Classification, LevelsOfActivitiesLeadUp)
{
    follow(classification("NIC"));
    clickText("Finance and Insurance");
    clickText("Finance");
    clickText("Banks - Private Sector");
    EXPECT_TRUE(shows("Neeladhvani Bank Ltd", 1)); // without a product
    // The text that led down to the companies now leads up from them, to the codes.
    clickText("Banks - Private Sector");
    EXPECT_TRUE(shows("2331", 0)); // all codes of the division
    clickText("Finance");
    EXPECT_EQ(rowOf(front(), "23"), QStringList({"23", "Finance", "7"}));
    clickText("Finance and Insurance");
    EXPECT_EQ(rowOf(front(), "K"), QStringList({"K", "Finance and Insurance", "7"}));
}

TEST_F(Classification, SearchesTakeTheirWordsAsWritten)
{
    // Both are wildcards in an SQL LIKE and would match nearly every name if they weren't escaped.
    for (const char* word : {"%", "_"}) {
        follow(wordSearch("ALL", word));
        EXPECT_EQ(front()->document().text(0, 0), "Data do not exists") << word;
        // Made anew for each word, so that the expected list holds one message.
        const FakeMessages shown;
        follow(classification("HS", word));
        EXPECT_EQ(shown.texts(), QStringList("data Do not Exists")) << word;
    }
}

TEST_F(Classification, ASectionOrATextIsSearchedFor)
{
    follow(productsOf("A"));
    auto* sections = front()->findChild<ListCombo*>("CmbHS");
    auto* text = front()->findChild<QLineEdit*>("TxtHS");
    text->setText("iron");
    choose(sections, "Base Metals");
    // Section and text exclude each other: choosing a section empties the text, and typing sets
    // the section back to all.
    EXPECT_EQ(text->text(), "");
    GridWindow* list = front();
    press<QPushButton>(list, "BtnHS");
    EXPECT_TRUE(shows("Copper", 1));
    text->setText("iron");
    EXPECT_EQ(sections->currentText(), "All Sections");
    press<QPushButton>(list, "BtnHS");
    clickText("Iron and Steel");
    EXPECT_TRUE(shows("Billets", 1));
}

} // namespace
