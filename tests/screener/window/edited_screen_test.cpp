#include "screener/window/edited_screen.h"

#include "screener/screener_fixture.h"

TEST_F(ScreenerTest, CompaniesAreKeptByTheScreenOrByAPeerset)
{
    const QList<DomainEntry> ofScreen{{"Neeladhvani Bank Ltd", "11"}},
        ofPeerset{{"Oberhaus Rasayan Foods Ltd", "23"}};
    add(NetSales);
    screen.domain = ofScreen;
    EditedScreen edited(database());
    edited.open(screen);
    edited.setDomain(ofPeerset);
    EXPECT_FALSE(edited.isKept());
    edited.setDomainKept();
    EXPECT_TRUE(edited.isKept());
    edited.setDomain(ofScreen);
    EXPECT_TRUE(edited.isKept());
    edited.setDomain({});
    EXPECT_FALSE(edited.isKept());
    edited.setDomain(ofPeerset);
    edited.setColumns({});
    EXPECT_TRUE(edited.isKept()) << "no columns are left to lose";
}
