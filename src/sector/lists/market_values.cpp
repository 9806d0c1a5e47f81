#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/grid/grid_fit.h"
#include "platform/grid/prof_grid.h"
#include "platform/text/date_format.h"
#include "reports/screen_registry.h"
#include "sector/lists/sector_list.h"

// What the share prices make of sectors and of their companies.

namespace {

const char* const Sectors = R"(
SELECT S.SECTORCODE, S.SECTORNAME, V.NOC, V.TMCAP, V.WVAR, V.MVAR, V.QVAR, V.YVAR,
    (SELECT $LINKED FROM (SELECT DISTINCT TRIM(M.COMMODITYNAME) NAME FROM COMMSECTORLINKS L
        JOIN COMMODITYMASTER_KIV M ON M.COMMODITYCODE = L.COMMODITYCODE WHERE L.SECTORCODE = S.SECTORCODE
        ORDER BY 1) C) LINKED
FROM SECTORMCAP V JOIN SECTORMASTER S ON S.SECTORCODE = V.SECTORCODE ORDER BY S.SECTORNAME)";
const char* const Counts = "Show Commodity Count";
const char* const Names = "Show Commodity Names";

const char* const Companies = R"(
SELECT M.CO_CODE, M.CO_NAME, V.TMCAP, V.TPRICE, V.WMCVAR, V.MMCVAR, V.QMCVAR, V.YMCVAR
FROM BDLYMCAP V JOIN MASTER M ON M.CO_CODE = V.CO_CODE WHERE V.SECTORCODE = :CODE ORDER BY V.TMCAP DESC)";
const QColor TotalColour(0xEAEBC2);

// "MCap As on 30-Dec-2026", above the figures.
QString asOn(const QString& table, const QString& code = {})
{
    const QString sql = "SELECT MAX(CDATE) FROM " + table + (code.isEmpty() ? "" : " WHERE SECTORCODE = ?");
    const QDate day = g_Connection->selectValue(sql, code.isEmpty() ? SqlValues() : SqlValues{code}).toDate();
    return day.isValid() ? "MCap As on " + formatDate(day, u"dd-MMM-yyyy") : QString();
}

// With each heading's column, beside those of the two tables: WVAR and WMCVAR, ...
QList<ListField> changes(const QString& ending, const QString& over)
{
    QList<ListField> fields;
    for (const auto& [heading, letter] :
         {std::pair("WTD\nVar(%)", "W"), {"MTD\nVar(%)", "M"}, {"QTD\nVar(%)", "Q"}, {"YTD\nVar(%)", "Y"}})
        fields << figure(heading, letter + ending, over);
    return fields;
}

ScreenResult ShowSectorMcapNames(ScreenRequest request, Desk& desk)
{
    const bool areCounted = request.options.value("linked").toString() == Counts;
    request.coName = areCounted ? "Summary - With Commodity Count" : "Summary - With Commodity Names";
    const QString over = asOn("SECTORMCAP");
    ListScreen list{
        .sql = QString(Sectors).replace(
            "$LINKED", areCounted ? "COUNT(*)" : "COALESCE(LIST(C.NAME, ASCII_CHAR(10)), '-')"),
        .fields = QList<ListField>{sectorName("Sector Name"),
                                   {.heading = "No of Cos", .column = "NOC", .pattern = "0", .over = over},
                                   {.heading = "Linked\nCommodities",
                                    .column = "LINKED",
                                    .pattern = "0",
                                    .over = over,
                                    .isList = true},
                                   figure("Latest MCap\nRs.Cr", "TMCAP", over)} +
                  changes("VAR", over),
        .missing = "-",
        .choices = {{.list = "cbOpt", .option = "linked", .entries = {Names, Counts}}},
        .go = "sbtnGo"};
    list.fields[1].zero = "-";
    TISectorForm* window = openSectorList(list, request, desk);
    if (!window)
        return ScreenResult::noData();
    GridDocument& grid = window->document();
    fitRows(grid, grid.fixedRows(), grid.rowCount() - 1, window->Grd->scheme().font); // a line for each name
    return ScreenResult::window(window);
}

// The sector itself, above its companies.
void addSector(GridDocument& grid, const ScreenRequest& request)
{
    const TRecordSet sector = g_Connection->select(
        "SELECT TMCAP, WVAR, MVAR, QVAR, YVAR FROM SECTORMCAP WHERE SECTORCODE = ?", {request.code});
    const int row = grid.fixedRows();
    grid.insertRows(row, 1);
    grid.setRowData(row, {.isSummary = true});
    grid.setFormat(QRect(0, row, grid.colCount(), 1), {.bold = true, .background = TotalColour});
    grid.setText(0, row, request.coName);
    if (sector.RecordCount() == 0)
        return;
    constexpr int columns[] = {1, 3, 4, 5, 6}; // all but the price
    for (int field = 0; field < int(std::size(columns)); ++field) {
        if (!sector.FieldIsNull(field))
            grid.setNumber(columns[field], row, sector.FieldAsFloat(field), "0.00");
    }
}

ScreenResult ShowSectorCompaniesMcap(const ScreenRequest& request, Desk& desk)
{
    const QString over = asOn("BDLYMCAP", request.code);
    const ListScreen list{.sql = Companies,
                          .fields =
                              QList<ListField>{companyName(), figure("Latest MCap\nRs.Cr", "TMCAP", over),
                                               figure("Latest Price\nRs.", "TPRICE", over)} +
                              changes("MCVAR", over),
                          .key = "CO_CODE"};
    TISectorForm* window = openSectorList(list, request, desk);
    if (!window)
        return ScreenResult::noData();
    addSector(window->document(), request);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowSectorMcapNames", ShowSectorMcapNames);
    registry.add("ShowSectorCompaniesMcap", ShowSectorCompaniesMcap);
});

} // namespace
