#include "core/groups/peersets.h"
#include "platform/text/today.h"
#include "reports/tools/subtotals.h"
#include "screener/queries/exported_query.h"
#include "screener/statistics/frm_statistics_output.h"
#include "screener/window/saved_screens.h"
#include "screener/window/screener_window_test.h"
#include "support/modal_dialog.h"
#include "support/wait.h"

#include <QListWidget>

namespace {

// Outputs that were saved and are opened again, here with sales and profits of all companies.
class OpenedAgain : public ScreenerWindowTest
{
protected:
    void findCompanies(const QString& place = "New Outputsheet")
    {
        click("TvDomain", "All Companies");
        addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales", "Net Profit"});
        run(place);
    }
    void saveAndOpen()
    {
        const SavedItem item{StoreOwner::User, "General", "Kept"};
        ScreenerStore(database(), "ANALYST").saveOutput({item}, sheet()->sheet());
        ASSERT_TRUE(window->saved().open(savedKind(StoreKind::Screen, StoreOwner::User), item,
                                         SavedScreens::NewSheet));
        EXPECT_EQ(sheet()->caption(), "Kept Rs. In Cr.");
    }
    // Sums of sales.
    void addStatistics(const QStringList& groups, const QString& criterion = {})
    {
        press("btnStatofOP");
        const auto* statistics = window->findChild<TFrmStatisticsOutput*>();
        const auto tick = [&](const char* list, const QString& item) {
            statistics->findChild<QListWidget*>(list)->findItems(item, Qt::MatchStartsWith)[0]->setCheckState(
                Qt::Checked);
        };
        for (const QString& group : groups)
            tick("Chkcomp", group);
        tick("Cmbfield", "[Net Sales]");
        tick("cmbFuncton", "Sum");
        auto* rows = statistics->findChild<TProfGrid*>("Grdstatistics");
        ASSERT_TRUE(rows->edit(3, 1));
        rows->findChild<QLineEdit*>("cellEditor")->setText(criterion);
        statistics->findChild<QAbstractButton*>("btnStat")->click();
    }
};

TEST_F(OpenedAgain, LookAsTheyDid)
{
    findCompanies("O/P on Consolidated Priority");
    GridDocument& grid = sheet()->Grid->document();
    grid.moveCol(4, 1);
    grid.setText(1, 0, "Profit | in $ @ home");
    grid.setColVisible(4, false);
    for (const char* change : {"", "transposeData1"}) {
        window->gridCommand(change);
        const GridDocument before = result();
        saveAndOpen();
        EXPECT_EQ(result().dump(), before.dump());
        EXPECT_EQ(sheet()->facts().transposed, qstrlen(change) > 0);
        int marked = 0; // those that are not consolidated
        for (int row = 1; row < before.rowCount(); ++row) {
            for (int column = 1; column < before.colCount(); ++column) {
                EXPECT_EQ(result().style(column, row).colour, before.style(column, row).colour);
                marked += before.style(column, row).colour.isValid();
            }
        }
        EXPECT_GT(marked, 0);
    }
}

TEST_F(OpenedAgain, HaveTheDayOfTheirRun)
{
    const QDate day = today();
    findCompanies();
    setToday(day.addDays(7));
    saveAndOpen();
    EXPECT_EQ(window->figuresOf(), day);
    database().execute("UPDATE SCREENERDETAILS SET QRY_DETAIL = REPLACE(QRY_DETAIL, '\"day\"', '\"\"')");
    ASSERT_TRUE(window->saved().open(savedKind(StoreKind::Screen, StoreOwner::User),
                                     {StoreOwner::User, "General", "Kept"}, SavedScreens::NewSheet));
    EXPECT_FALSE(window->figuresOf().isValid()) << "from before days were kept";
    setToday(day);
}

TEST_F(OpenedAgain, HaveStatisticsOfTheSameFigures)
{
    findCompanies("O/P on Consolidated Priority");
    double sales = 0;
    for (int row = 1; row < result().rowCount(); ++row)
        sales += result().number(3, row).value_or(0);
    SubtotalChoice total;
    total.groupColumn = 2;
    total.columns = {3};
    total.grandTotal = true;
    ASSERT_TRUE(addSubtotals(sheet()->Grid->document(), total, {}));
    database().execute("UPDATE AG SET STO = STO * 2");
    saveAndOpen();
    addStatistics({"Company", "House"});
    double sum = 0;
    for (int row = 1; row < result().rowCount(); ++row)
        sum += result().number(5, row).value_or(0);
    EXPECT_NEAR(sum, 2 * sales, 0.5); // once by company, once by house
}

// The rows that statistics are made from stay behind, and houses are no companies.
TEST_F(OpenedAgain, StatisticsAreWhatWasShown)
{
    findCompanies();
    addStatistics({"Company", "House"}, "> 50000");
    const QString shown = result().dump();
    const int companies = result().findRow(u"HOUSE#", 0) - 2;
    saveAndOpen();
    EXPECT_EQ(result().dump(), shown);
    EXPECT_LT(result().rowCount(), companies);
    EXPECT_TRUE(sheet()->isStatistics());
    EXPECT_TRUE(find<QWidget>("btnStatofOP")->isHidden());

    inNextDialog([](QDialog& dialog) {
        dialog.findChild<QLineEdit*>("EdtName")->setText("Large");
        dialog.findChild<QAbstractButton*>("BtnSave")->click();
    });
    window->gridCommand("SaveasPeerset");
    EXPECT_EQ(companiesOfPeerset("Large").codes.size(),
              database()
                  .selectValue("SELECT COUNT(*) FROM AG A JOIN LATFIN L ON L.CO_CODE = A.CO_CODE AND "
                               "L.LATEST = A.YRC WHERE A.STO - A.EXD > 50000")
                  .toInteger());
}

// A workbook with them follows the data. Those that their query wouldn't give again carry none.
TEST_F(OpenedAgain, KeepTheirQuery)
{
    findCompanies();
    const QString query = exportedQueryOf(sheet()->sheet(), "Sales");
    saveAndOpen();
    EXPECT_FALSE(query.isEmpty());
    EXPECT_EQ(exportedQueryOf(sheet()->sheet(), "Sales"), query);
    addStatistics({"Company"});
    EXPECT_EQ(window->exportedQuery(), "");
    find<TabPages>("OutputpageCntl")->setCurrentIndex(0);
    QTest::mouseClick(find<QLabel>("selected"), Qt::LeftButton);
    ASSERT_TRUE(waitFor([&] { return sheet()->caption() == "S_1 Rs. In Cr."; }));
    EXPECT_EQ(window->exportedQuery(), "");
}

} // namespace
