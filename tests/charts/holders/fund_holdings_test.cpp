#include "reports/window_money.h"
#include "support/screen_test.h"

namespace {

class FundHoldings : public ScreenTest
{
protected:
    GridWindow* openFor(const QString& routine, const QString& module, const QString& code)
    {
        ScreenRequest request = requestFor(0, "SHAREHOLDING PATTERN", "FUND HOLDINGS");
        request.module = module;
        request.code = code;
        const ScreenResult result = desk.run(routine, request);
        desk.present(result);
        return dynamic_cast<GridWindow*>(result.window());
    }
    GridWindow* openCompany(const QString& code)
    {
        return openFor("ShowSharePriceFundHoldings", "COMPANY", code);
    }
    // Name, values and shares of each house at the latest two dates.
    static QStringList houses(const QString& companies)
    {
        QStringList lines;
        for (TRecordSet row = database().select(
                 "SELECT LNAME, SUM(IIF(ENDDATE = '2026-11-30', MKTVALUE, 0)), SUM(IIF(ENDDATE = "
                 "'2026-10-31', MKTVALUE, 0)), SUM(IIF(ENDDATE = '2026-11-30', NO_SHARES, 0)), SUM(IIF("
                 "ENDDATE = '2026-10-31', NO_SHARES, 0)) FROM MOVFUND JOIN DBDMCOMP ON "
                 "DBDMCOMP.CO_CODE = MF_COCODE JOIN PFLAT ON PFLAT.MF_SCHCODE = MOVFUND.MF_SCHCODE AND "
                 "CDATE = INVDATE WHERE MOVFUND.CO_CODE " +
                 companies + " AND ENDDATE > '2026-10-01' GROUP BY 1 ORDER BY 1");
             !row.Eof(); row.MoveNext()) {
            const auto number = [&row](int column, int decimals) {
                return QString::number(row.FieldAsFloat(column), 'f', decimals);
            };
            lines << row.FieldAsString(0) + " " + number(1, 4) + " " + number(2, 4) + " " + number(3, 0) +
                         " " + number(4, 0);
        }
        return lines;
    }
    static QStringList shownHouses(const GridDocument& grid)
    {
        QStringList lines;
        for (int row = grid.fixedRows(); row < grid.rowCount(); ++row)
            lines << grid.text(0, row).trimmed() + " " + grid.text(1, row) + " " + grid.text(2, row) + " " +
                         grid.text(5, row) + " " + grid.text(6, row);
        return lines;
    }
};

TEST_F(FundHoldings, OfACompanyAndOfAGroup)
{
    EXPECT_EQ(shownHouses(openCompany("6")->document()), houses("= 6"));
    const QStringList group = houses("IN (SELECT CO_CODE FROM MASTER WHERE HSE_CODE = 'INDAA')");
    EXPECT_NE(group, houses("= 6"));
    EXPECT_EQ(shownHouses(openFor("ShowFundHoldings", "HOUSE", "4-INDAA")->document()), group);

    EXPECT_FALSE(openCompany("35"));
    EXPECT_EQ(messages.texts().join('|'), "No Data Found");
}

// A house opens into its schemes, which add up to it; changes are those of the figures beside them, in
// whatever currency.
TEST_F(FundHoldings, SchemesAndChangesInEveryCurrency)
{
    GridWindow* window = openCompany("6");
    const GridDocument& grid = window->document();
    const QString closed = grid.dump();
    click(window, "Harbour Light Mutual Fund");
    const int house = grid.findRow(u"Harbour Light Mutual Fund", 0);
    for (const char* currency : {"S17", "S1"}) {
        changeMoney(*window, loadMoneyView(database(), currency, "Mn."));
        for (const int column : {1, 2, 3, 5, 6, 7}) {
            double schemes = 0;
            for (int row = house + 1; row <= grid.lastChildRow(house); ++row)
                schemes += grid.number(column, row).value_or(0);
            EXPECT_NEAR(schemes, *grid.number(column, house), 0.02) << currency << " column " << column;
            EXPECT_NEAR(*grid.number(3, house), *grid.number(1, house) - *grid.number(2, house), 0.011);
        }
    }
    changeMoney(*window, MoneyView());
    click(window, "Harbour Light Mutual Fund");
    EXPECT_EQ(grid.dump(), closed);

    // One house has sold all it had.
    const int sold = grid.findRow(u"Kalpataran Mutual Fund", 0);
    EXPECT_EQ(grid.text(1, sold) + " " + grid.text(4, sold) + " " + grid.text(8, sold),
              "0.0000 -100.00 -100.00");
}

} // namespace
