#include "screener/model/company_template.h"
#include "screener/screener_fixture.h"

namespace {

const char* PriceToBook = "SHARE PRICE - LATEST PRICES - Price to Book Value";

// One company sells nothing, another one has no book value, a third a loss.
class Ratios : public ScreenerTest
{
protected:
    Ratios()
    {
        database().execute("UPDATE AG SET STO = 0, EXD = 0 WHERE CO_CODE = 17");
        database().execute("UPDATE AG SET NP = -ABS(NP) WHERE CO_CODE = 23");
        database().execute("UPDATE LATESTEQC SET LATBV = 0 WHERE CO_CODE = 6");
        database().execute("UPDATE LATESTEQC SET DLYPRICE = 0 WHERE CO_CODE = 17");
    }
    QStringList found(const ScreenerSqlOptions& options = {}) const
    {
        QStringList codes;
        for (TRecordSet row = rows(options); !row.Eof(); row.MoveNext())
            codes << row.FieldAsString(0);
        return codes;
    }
};

TEST_F(Ratios, OfNothingAreMissing)
{
    add(PriceToBook);
    TRecordSet everybody = rows();
    ASSERT_TRUE(everybody.MoveTo({{"1", 6}}));
    EXPECT_TRUE(everybody.FieldIsNull(2));
    const GridDocument sheet = companyTemplate({screen, {}, false}, 6, catalogue);
    EXPECT_EQ(sheet.text(0, 1), "-");
    for (const char* criterion : {"< 0.5", "= 0", "between -1 and 1"}) {
        screen.columns[0].criteria = {criterion};
        EXPECT_FALSE(found().contains("6")) << criterion;
        EXPECT_FALSE(found().contains("17")) << criterion << " without a price";
        EXPECT_FALSE(found({.output = ScreenerOutput::Consolidated}).contains("6")) << criterion;
    }
}

// Whatever the currency, also when it is changed afterwards.
TEST_F(Ratios, InTextsFindWhomTheyMean)
{
    const std::pair<const char*, const char*> cases[] = {
        {"[TAG].[Net Profit] / [TAG].[Net Sales] > 1/8", "A.STO > A.EXD AND A.NP / (A.STO - A.EXD) > 0.125"},
        {"[TAG].[Net Sales] > 10/3 And 1/8 < [TAG].[Net Profit]/[TAG].[Net Sales]",
         "A.STO > A.EXD AND A.NP / (A.STO - A.EXD) > 0.125"},
        {"Not ([TAG].[Net Profit] / [TAG].[Net Sales] between 0.05 and 1/8)",
         "A.STO > A.EXD AND A.NP / (A.STO - A.EXD) NOT BETWEEN 0.05 AND 0.125"},
        {"[TAG].[Net Profit] + [TAG].[Net Sales] * 1/4 > 500", "A.NP + (A.STO - A.EXD) * 0.25 > 500"},
        {"1/4 * [TAG].[Net Sales] + 50 < [TAG].[Net Profit] * 2", "(A.STO - A.EXD) * 0.25 + 50 < A.NP * 2"},
        {"([TAG].[Net Profit] - 100) / ([TAG].[Net Sales] + 500) > 0.05",
         "(A.NP - 100) / (A.STO - A.EXD + 500) > 0.05"}};
    add(NetProfit);
    add(NetSales);
    screen.customCriteria = true;
    for (const auto& [text, condition] : cases) {
        QStringList wanted;
        for (TRecordSet row =
                 database().select("SELECT A.CO_CODE FROM AG A JOIN LATFIN L ON L.CO_CODE = A.CO_CODE AND "
                                   "L.LATEST = A.YRC JOIN MASTER M ON M.CO_CODE = A.CO_CODE WHERE " +
                                   QString(condition) + " ORDER BY M.CO_NAME");
             !row.Eof(); row.MoveNext())
            wanted << row.FieldAsString(0);
        EXPECT_GT(wanted.size(), 3);
        screen.criteriaText = text;
        EXPECT_EQ(found({.currentRate = true}), wanted) << text;
        changeCurrency(screen, MoneyView(), loadMoneyView(database(), "S1", "Mn."));
        EXPECT_EQ(found({.currentRate = true}), wanted) << screen.criteriaText.toStdString();
        changeCurrency(screen, loadMoneyView(database(), "S1", "Mn."), MoneyView());
    }
}

} // namespace
