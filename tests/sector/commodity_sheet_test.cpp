#include "platform/chart/chart_view.h"
#include "platform/controls/date_picker.h"
#include "platform/text/date_format.h"
#include "platform/text/format_number.h"
#include "sector/sector_fixture.h"
#include "support/expected_log.h"

#include <QPushButton>
#include <QToolButton>

namespace {

class CommoditySheet : public SectorScreens
{
protected:
    static QString figure(const QString& sql)
    {
        return formatNumber(database().selectValue(sql).toDouble(), u"0.00");
    }
    static QString averagePrice(const QString& series, const QString& from, const QString& until)
    {
        return figure(
            QString("SELECT AVG(CDDATA) FROM CDTYDATA_KIV WHERE UNIQUECOMMCODE = '%1' AND CDDATE >= '%2' "
                    "AND CDDATE < '%3'")
                .arg(series, from, until));
    }
    static QString line(const GridDocument& grid, int row) { return grid.dump().section('\n', row, row); }
    static QString headings(GridWindow* window, int row) { return line(window->document(), row); }
    static QString rowOf(GridWindow* window, const QString& name, int column = 2)
    {
        const GridDocument& grid = window->document();
        const int row = grid.findRow(name, column);
        return row < 0 ? QString() : line(grid, row);
    }
    static void pick(GridWindow* window, const QString& picker, const QDate& date)
    {
        qobject_cast<DatePicker*>(window->pnlBottom->control(picker))->setDate(date);
    }
};

// With other lists below the views.
class SuppliedPanel : public CommoditySheet
{
protected:
    // Lists for one month, "FROM" or "TO", and their Go.
    static void addMonth(const QString& module, const QString& which)
    {
        database().execute("DELETE FROM PANELDETAIL WHERE PANELID = 9");
        const std::tuple<const char*, const char*, QString> controls[] = {
            {"cmbVarMonth", "COMBO", "MONTH" + which},
            {"cmbVarYear", "COMBO", "YEAR" + which},
            {"btnVarGo", "BUTTON", "BUTTON"}};
        int order = 0;
        for (const auto& [name, type, purpose] : controls)
            database().execute("INSERT INTO PANELDETAIL (PANELID, COMPONENTNAME, COMPONENTTYPE, PURPOSE, "
                               "DISPLAYORDER, ACTIVE) VALUES (9, ?, ?, ?, ?, 'T')",
                               {name, type, purpose, ++order});
        database().execute("UPDATE COMMSUBMODULES SET PANELID = 9 WHERE MODULE = ?", {module});
    }
    static QString month(GridWindow* window)
    {
        const auto text = [&](const char* list) {
            return qobject_cast<ListCombo*>(window->pnlBottom->control(list))->currentText();
        };
        return text("cmbVarMonth") + " " + text("cmbVarYear");
    }
};

} // namespace

TEST_F(CommoditySheet, PricesStandBesideThoseOfAYearAgo)
{
    TISectorForm* steel = openSheet("STL", "PRICE");
    ASSERT_TRUE(steel);
    EXPECT_EQ(steel->windowTitle(), "COMMODITY SHEET - PRICE - Steel");
    EXPECT_EQ(headings(steel, 0), "Commodity Name\tUnit\tCurrency\tFrequency\tDec 2026\tDec 2025\tChg(%)");
    const QString now = averagePrice("STLP01", "2026-12-01", "2027-01-01");
    const QString before = averagePrice("STLP01", "2025-12-01", "2026-01-01");
    const QString change = formatNumber((now.toDouble() / before.toDouble() - 1) * 100, u"0.00");
    EXPECT_EQ(
        rowOf(steel, "Hot rolled coils, Mumbai"),
        QStringList({"Hot rolled coils, Mumbai", "Rs/tonne", "Rs.", "D", now, before, change}).join('\t'));

    // A series that has ended, and one that has just begun.
    EXPECT_TRUE(rowOf(openSheet("COA", "PRICE"), "Steam coal, Kolkata").contains("\tM\t-\t3"));
    EXPECT_TRUE(
        rowOf(openSheet("CEM", "PRICE"), "Portland pozzolana cement, Delhi").endsWith("4900.00\t-\t-"));
    EXPECT_EQ(desk.windows().size(), 3);
}

TEST_F(CommoditySheet, AClickLeadsToTheMonthsOfItsYears)
{
    TISectorForm* list = openSheet("STL", "PRICE");
    TISectorForm* coils = follow(list, "Hot rolled coils, Mumbai");
    ASSERT_TRUE(coils && coils != list);
    EXPECT_EQ(coils->caption(), "  COMMODITY SHEET >> PRICE >> Steel >> Hot rolled coils, Mumbai");
    EXPECT_EQ(headings(coils, 1), "MONTH\t2026\t2025\t2024\t2023\t2022");
    EXPECT_EQ(coils->document().text(1, 2), "Jan");
    EXPECT_EQ(coils->document().text(4, 3), averagePrice("STLP01", "2024-02-01", "2024-03-01"));

    const ChartDocument& chart = coils->DBChart1->document();
    ASSERT_EQ(chart.series.size(), 5u);
    EXPECT_EQ(chart.series[2].name, "2024");
    ASSERT_EQ(chart.series[2].points.size(), 12u);
    const QDate february = chartDate(chart.series[2].points[1].x);
    EXPECT_EQ(february, QDate(2005, 2, 1)); // all years on one axis
    EXPECT_EQ(formatDate(february, chart.xReading), "Feb");
    EXPECT_EQ(formatNumber(chart.series[2].points[1].y, u"0.00"), coils->document().text(4, 3));

    // Another series has a window of its own, the same one comes to the front again.
    EXPECT_NE(follow(list, "Billets, Kolkata"), coils);
    EXPECT_EQ(follow(list, "Hot rolled coils, Mumbai"), coils);
    EXPECT_EQ(desk.windows().size(), 3);
}

TEST_F(CommoditySheet, DaysOfAQuarterAndBackToYearsWithTheirChanges)
{
    TISectorForm* coils = follow(openSheet("STL", "PRICE"), "Hot rolled coils, Mumbai");
    choose(coils, "cbOpt", "Daily");
    EXPECT_EQ(coils->pnlBottom->shownControls(),
              QStringList({"cbOpt", "dtpPriceFrom", "lblPriceTo", "dtpPriceTo", "btnVarGo"}));
    pick(coils, "dtpPriceFrom", QDate(2026, 12, 30));
    pick(coils, "dtpPriceTo", QDate(2026, 10, 1));
    go(coils);
    EXPECT_EQ(messages.texts(), QStringList("To date is less than From date"));
    pick(coils, "dtpPriceFrom", QDate(2026, 10, 1));
    pick(coils, "dtpPriceTo", QDate(2026, 12, 30));
    go(coils);
    const GridDocument& grid = coils->document();
    EXPECT_EQ(grid.dump().section('\n', 1, 2), "DATE\tPrice\n30/12/2026\t49500.00");
    EXPECT_EQ(grid.text(1, grid.rowCount() - 1), "01/10/2026");
    EXPECT_EQ(coils->DBChart1->document().series.size(), 1u);

    // A week is named after its last record, and 31/01 is none beside 03/02.
    choose(coils, "cbOpt", "Weekly");
    EXPECT_EQ(qobject_cast<DatePicker*>(coils->pnlBottom->control("dtpPriceFrom"))->date(),
              QDate(2026, 10, 1));
    pick(coils, "dtpPriceFrom", QDate(2025, 1, 27));
    pick(coils, "dtpPriceTo", QDate(2025, 2, 3));
    go(coils);
    EXPECT_EQ(grid.text(1, 2), "03/02/2025");
    EXPECT_EQ(grid.text(1, 3), "31/01/2025");
    EXPECT_EQ(grid.text(2, 3), averagePrice("STLP01", "2025-01-27", "2025-02-01"));

    choose(coils, "cbOpt", "Monthly");
    choose(coils, "cmbYearFrom", "2025");
    choose(coils, "cmbActVar", "Variance");
    go(coils);
    EXPECT_EQ(grid.dump().section('\n', 1, 1), "MONTH\t2026\t2025\tChg(%)");
    const double now = grid.number(2, 13).value(), before = grid.number(3, 13).value();
    EXPECT_EQ(grid.text(4, 13), formatNumber((now / before - 1) * 100, u"0.00"));
    choose(coils, "cmbYearTo", "2024");
    EXPECT_TRUE(messages.texts().last().startsWith("Invalid Date Selection - \"To Year\""));
    EXPECT_EQ(qobject_cast<ListCombo*>(coils->pnlBottom->control("cmbYearTo"))->currentText(), "2026");
}

TEST_F(CommoditySheet, ASeriesOffersOnlyTheFrequenciesThatItHas)
{
    TISectorForm* list = openSheet("STL", "PRICE");
    const std::pair<const char*, QStringList> series[] = {{"Bars and rods, Delhi", {"Monthly"}},
                                                          {"Billets, Kolkata", {"Weekly", "Monthly"}}};
    for (const auto& [name, frequencies] : series)
        EXPECT_EQ(qobject_cast<ListCombo*>(follow(list, name)->pnlBottom->control("cbOpt"))->texts(),
                  frequencies);

    choose(list, "cbOpt", "Market");
    choose(list, "cbPriceProd", "Delhi");
    go(list);
    EXPECT_EQ(list->document().rowCount(), 3);
    EXPECT_EQ(list->document().text(2, 2), "Bars and rods, Delhi");
}

TEST_F(CommoditySheet, TradeByCountryAndWithOneOfThem)
{
    TISectorForm* imports = openSheet("STL", "IMPORTS COUNTRYWISE");
    EXPECT_EQ(headings(imports, 1).count("Dec 2025"), 2);
    TISectorForm* china = follow(imports, "China", 5);
    ASSERT_NE(china, imports);
    const GridDocument& grid = china->document();
    EXPECT_EQ(grid.text(0, 0), "Steel, imports, China");
    EXPECT_EQ(grid.dump().section('\n', 2, 2).count("Quantity\tValue"), 4);
    const QString trade =
        "SELECT %1 FROM FTCOMIMPDATA_KIV WHERE UNIQUECOMMCODE = 'STLM01' AND COUNTRY = 'CN' AND "
        "YRC = 202503";
    EXPECT_EQ(grid.text(3, 5), figure(trade.arg("QTY")));
    EXPECT_EQ(grid.text(4, 5), figure(trade.arg("VAL")));
    EXPECT_TRUE(china->DBChart1->isHidden());

    // Nothing went to Italy in the latest month, and nothing to Nepal a year before.
    TISectorForm* rubber = openSheet("RUB", "EXPORTS COUNTRYWISE");
    EXPECT_TRUE(rowOf(rubber, "Italy", 5).contains("Italy\t-\t"));
    EXPECT_TRUE(rowOf(rubber, "Nepal", 5).endsWith("\t-\t-"));
}

TEST_F(CommoditySheet, CompaniesOpenBelowTheirProduct)
{
    TISectorForm* products = openSheet("ALU", "PRODUCTION-QXA");
    const QString before = products->document().dump();
    go(products);
    EXPECT_EQ(messages.texts(), QStringList("Please Select the level"));
    choose(products, "cbSectName", "Level 1");
    products->Grd->setCurrentCell(3, 2);
    go(products);
    const GridDocument& grid = products->document();
    const int companies = grid.lastChildRow(2) - 2;
    ASSERT_EQ(companies,
              database()
                  .selectValue("SELECT COUNT(DISTINCT CO_CODE) FROM FINPROD WHERE PRNAME = ? AND YRC IN "
                               "(202503, 202603)",
                               {grid.text(2, 2)})
                  .toInteger());
    double sum = 0;
    for (int row = 3; row < 3 + companies; ++row)
        sum += grid.number(4, row).value_or(0);
    EXPECT_NEAR(sum, grid.number(4, 2).value(), 0.01);
    clickCell(products, 2, 2);
    EXPECT_EQ(grid.dump(), before);
}

TEST_F(CommoditySheet, FromThePriceIndexToProductionAndItsChanges)
{
    TISectorForm* index = follow(openSheet("STL", "PRICE INDEX"), "Steel");
    choose(index, "cbPriceProd", "Production");
    choose(index, "cbOpt", "VARIANCE");
    go(index);
    auto* production = dynamic_cast<TISectorForm*>(desk.activeWindow());
    ASSERT_NE(production, index);
    EXPECT_EQ(headings(production, 2), "MONTH\t2026\t2025\t2024\t2023"); // nothing comes before 2022
    const QString month =
        "SELECT CDDATA FROM CSOPRODDATA_KIV WHERE UNIQUECOMMCODE = 'STLD01' AND CDDATE = '%1'";
    const double now = figure(month.arg("2025-01-31")).toDouble(),
                 before = figure(month.arg("2024-01-31")).toDouble();
    EXPECT_EQ(production->document().text(2, 3), formatNumber((now / before - 1) * 100, u"0.00"));
}

TEST_F(CommoditySheet, EveryViewOfEveryCommodityOpensAndLeadsOn)
{
    TRecordSet views = database().select("SELECT COMMODITYCODE, MODULE FROM COMMSUBMODULES WHERE MODULE = "
                                         "SUBMODULE AND MODULE <> 'LEVEL 1'");
    ASSERT_FALSE(views.Eof());
    for (; !views.Eof(); views.MoveNext()) {
        SCOPED_TRACE((views.FieldAsString(0) + " " + views.FieldAsString(1)).toStdString());
        TISectorForm* window = openSheet(views.FieldAsString(0), views.FieldAsString(1).trimmed());
        ASSERT_TRUE(window);
        const GridDocument& grid = window->document();
        clickCell(window, views.FieldAsString(1).contains("COUNTRY") ? 5 : 2, grid.rowCount() - 1);
        EXPECT_FALSE(desk.activeWindow()->GetPrintObject().items.isEmpty());
        qDeleteAll(desk.windows());
    }
    EXPECT_EQ(messages.texts(), QStringList());
}

TEST_F(CommoditySheet, WithoutRecordsAnOpenWindowKeepsWhatItShows)
{
    EXPECT_FALSE(openSheet("CRU", "EXPORTS"));
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));

    TISectorForm* sugar = openSheet("SUG", "PRICE");
    const QString before = sugar->document().dump();
    database().execute(
        "UPDATE GENDISPFMT_KIV SET FIELDNAME = 'LOST' WHERE SUBMODULEID = 3 AND FIELDNAME = 'UNIT'");
    {
        const ExpectedLog log("no column");
        EXPECT_FALSE(openSheet("SUG", "PRICE"));
    }
    database().execute(
        "UPDATE GENDISPFMT_KIV SET FIELDNAME = 'UNIT' WHERE SUBMODULEID = 3 AND FIELDNAME = 'LOST'");
    EXPECT_EQ(messages.texts().size(), 2);
    EXPECT_EQ(sugar->document().dump(), before);
}

TEST_F(CommoditySheet, FiguresTypedIntoAnOlderOneStandBesideItsOlderChart)
{
    TISectorForm* billets = follow(openSheet("STL", "PRICE"), "Billets, Kolkata");
    const auto years = [billets] { return billets->DBChart1->document().series.size(); };
    ASSERT_EQ(years(), 5u);
    type(*billets->Grd, 2, 3, "7");
    database().execute("DELETE FROM CDTYDATA_KIV WHERE UNIQUECOMMCODE = 'STLP03' AND CDDATE < '2023-01-01'");
    database().execute("UPDATE EPRICEZELVAR SET EPRICE = 'newer'");
    TFIBXConnection::leaveUnused({});
    billets->upToDate();
    EXPECT_EQ(billets->document().text(2, 3), "7");
    EXPECT_EQ(years(), 5u);
}

TEST_F(CommoditySheet, GridAndChartShareAPage)
{
    TISectorForm* coils = follow(openSheet("STL", "PRICE"), "Hot rolled coils, Mumbai");
    EXPECT_TRUE(coils->GetPrintObject().onePage);
    EXPECT_EQ(coils->GetPrintObject().items.size(), 2);
    coils->show();
    EXPECT_EQ(coils->GetPrintObject().items.last().size, coils->DBChart1->size()); // files show it as large
    press<QToolButton>(coils, "sbChartChk");
    EXPECT_TRUE(coils->DBChart1->isHidden());
    EXPECT_EQ(coils->GetPrintObject().items.size(), 1);
    press<QToolButton>(coils, "sbChartChk");
    EXPECT_TRUE(coils->Grd->isHidden());
    press<QToolButton>(coils, "sbChartChk");
    EXPECT_TRUE(coils->GetPrintObject().onePage);
}

TEST_F(SuppliedPanel, OneMonthIsEnough)
{
    for (const char* which : {"FROM", "TO"}) {
        SCOPED_TRACE(which);
        addMonth("PRODUCTION", which);
        TISectorForm* list = openSheet("STL", "PRODUCTION");
        EXPECT_EQ(month(list), "Dec 2026");
        for (const char* year : {"2024", "2025"}) { // back, and forward again
            choose(list, "cmbVarYear", year);
            choose(list, "cmbVarMonth", "Mar");
            go(list);
            EXPECT_EQ(month(list), QString("Mar ") + year);
            EXPECT_TRUE(headings(list, 0).contains(QString("\tMar %1\tMar ").arg(year)));
        }

        TISectorForm* steel = follow(list, "Steel");
        choose(steel, "cmbVarYear", "2023");
        go(steel);
        EXPECT_EQ(month(steel).right(4), "2023");
        EXPECT_EQ(headings(steel, 2), QString(which) == "FROM" ? "MONTH\t2026\t2025\t2024\t2023"
                                                               : "MONTH\t2023\t2022\t2021\t2020\t2019");
        qDeleteAll(desk.windows());
    }
    EXPECT_EQ(messages.texts(), QStringList());
}

TEST_F(SuppliedPanel, AMonthAndALevelHaveTheirOwnGo)
{
    addMonth("PRODUCTION-QXA", "TO");
    ScreenRequest request = openSheet("ALU", "PRODUCTION-QXA")->request();
    request.dChild = "PRODUCTION OF COMPANIES";
    auto* products = open<TISectorForm>(request);
    EXPECT_EQ(products->pnlBottom->shownControls(),
              QStringList({"cmbVarMonth", "cmbVarYear", "btnVarGo", "cbSectName", "sbtnGo"}));
    choose(products, "cmbVarYear", "2025");
    press<QPushButton>(products, "btnVarGo");
    EXPECT_TRUE(headings(products, 0).contains("\tMar 2025\tMar 2024"));
    EXPECT_EQ(products->caption(), "  COMMODITY SHEET >> PRODUCTION OF COMPANIES >> Aluminium");
    EXPECT_EQ(messages.texts(), QStringList());

    products->pnlBottom->control("cbSectName")->setFocus();
    go(products);
    EXPECT_EQ(messages.texts(), QStringList("Please Select the level"));
}

TEST_F(SuppliedPanel, OffersTheMarketsOfATableInSmallLetters)
{
    database().execute("UPDATE COMMSUBMODULES SET FIELDFROM = LOWER(FIELDFROM)");
    TISectorForm* list = openSheet("STL", "PRICE");
    choose(list, "cbOpt", "Market");
    choose(list, "cbPriceProd", "Delhi");
    go(list);
    EXPECT_EQ(list->document().text(2, 2), "Bars and rods, Delhi");
}
