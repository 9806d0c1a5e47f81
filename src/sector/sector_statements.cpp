#include "core/database/connection.h"
#include "core/figures/group_books.h"
#include "core/session/session.h"
#include "reports/screen_registry.h"
#include "reports/statement/group_columns.h"
#include "reports/statement/statement_grid.h"
#include "sector/frm_sector.h"

// What the companies of a sector have published, added up. Those without a market value don't count.

namespace {

const char* const Companies =
    "SELECT C.CO_CODE FROM SECTORINDLINKS S JOIN INDCDATA C ON C.NEW335 = S.IND_CODE "
    "JOIN BDLYMCAP V ON V.CO_CODE = C.CO_CODE WHERE S.SECTORCODE = ?";
const char* const DisplayType =
    "SELECT FIRST 1 M.DISP_TYPE FROM SECTORINDLINKS S JOIN INDUSTRY I ON I.OLD_CODE = S.IND_CODE "
    "JOIN INDMAS M ON M.IND_CODE = I.NEW_CODE WHERE S.SECTORCODE = ?";
const char* const Ratios = "SELECT * FROM INDKEYFINRATIOS_KIV WHERE SECTORCODE = ? ORDER BY YRC DESC";
const QString LatestRatios = "9999"; // their period
const QString Latest = "Latest", CompanyCount = "No Of Companies";

QString displayTypeOf(const QString& sector)
{
    const QString type = g_Connection->selectValue(DisplayType, {sector}).toString().trimmed();
    return type.isEmpty() ? "GEN" : type;
}

ScreenResult showAddedUp(const ScreenRequest& request, Desk& desk, const GroupTables& tables)
{
    const auto books = std::make_shared<GroupBooks>(*g_Connection, CompanyCodes{Companies, {request.code}},
                                                    displayTypeOf(request.code), tables, g_FinanceYears);
    if (books->entries().empty())
        return ScreenResult::noData();
    const GroupColumns columns = addedUp(*books, true, Latest);
    StatementGrid statement{.headingName = CompanyCount,
                            .columns = columns.columns(),
                            .rows = books->rows(),
                            .figure = figuresOf(books, columns, false, "0.00")};
    statement.rows.removeIf([](const LayoutRow& row) { return row.other("AGG_DISPLAY") == "T"; });
    return ScreenResult::window(openStatement<TISectorForm>(request, desk, statement));
}

ScreenResult SectorAggregateFinance(const ScreenRequest& request, Desk& desk)
{
    return showAddedUp(request, desk, statementTables(request.hChild.left(1)));
}

ScreenResult SectorAggregateCashFlow(const ScreenRequest& request, Desk& desk)
{
    return showAddedUp(request, desk,
                       {{.figures = "CASHFLOW", .layout = "CF_DETAILED_FMT_INDUSTRY", .rowsShown = {}}});
}

// Ratios of a whole sector can't be added up: they come with the data.
ScreenResult SectorAggregateRatios(const ScreenRequest& request, Desk& desk)
{
    const auto ratios = std::make_shared<TRecordSet>(g_Connection->select(Ratios, {request.code}));
    StatementGrid statement{.headingName = CompanyCount, .isMoney = false};
    for (; !ratios->Eof() && statement.columns.size() <= g_FinanceYears; ratios->MoveNext()) {
        const QString period = ratios->FieldByNameAsString("YRC").trimmed();
        statement.columns << StatementColumn{.heading = ratios->FieldByNameAsString("NOR"),
                                             .key = period,
                                             .caption = period == LatestRatios ? Latest : period};
    }
    if (statement.columns.isEmpty())
        return ScreenResult::noData();
    statement.rows =
        readLayout(*g_Connection, "KEYFINRATIOS_FMT_KIV", {.displayType = displayTypeOf(request.code)});
    statement.figure = [ratios](const LayoutRow& row, const StatementColumn& column) -> Figure {
        ratios->MoveTo({{"YRC", column.key}});
        return ratios->FieldByNameIsNull(row.field) ? Figure("-")
                                                    : Figure(ratios->FieldByNameAsFloat(row.field));
    };
    return ScreenResult::window(openStatement<TISectorForm>(request, desk, statement));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("SectorAggregateFinance", reported("Error - ", SectorAggregateFinance));
    registry.add("SectorAggregateCashFlow",
                 reported("Error in Function Cash Flow in module Sector - ", SectorAggregateCashFlow));
    registry.add("SectorAggregateRatios",
                 reported("Error in Function Cash flow in module Sector - ", SectorAggregateRatios));
});

} // namespace
