#include "core/database/connection.h"
#include "core/groups/company_groups.h"
#include "core/session/session.h"
#include "reports/screen_registry.h"
#include "reports/screen_request.h"
#include "reports/statement/statement_grid.h"
#include "templates/custom_screens/custom_screens.h"
#include "templates/custom_screens/layout_figures.h"

namespace {

const char* const Rows =
    "SELECT * FROM CUSTOMSCREENDISPLAY WHERE SCREENERID = ? AND DISPLAY = 'T' ORDER BY ROWNO";

QList<LayoutRow> rowsOf(const ScreenRequest& request)
{
    return layoutRows(g_Connection->select(Rows, {request.hChild.trimmed()}));
}

ScreenResult show(const ScreenRequest& request, Desk& desk, const QList<LayoutRow>& rows,
                  const FigureScope& scope)
{
    const LayoutFigures figures(rows, scope, g_FinanceYears);
    if (figures.periods().isEmpty())
        return ScreenResult::noData();

    StatementGrid statement{.rows = rows};
    constexpr int march = 3;
    for (const int period : figures.periods())
        statement.columns << StatementColumn{
            .heading = QString::number(period),
            .period = {.period = scope.addsUp ? period * 100 + march : period},
            .key = QString::number(period)};
    statement.figure = [figures, missing = scope.addsUp ? "-" : "NA"](
                           const LayoutRow& row, const StatementColumn& column) -> Figure {
        const std::optional<double> value = figures.value(row, column.key.toInt());
        const bool isWhole = row.currOpt.startsWith('N', Qt::CaseInsensitive);
        return value ? Figure(*value, isWhole ? "0" : "0.00") : Figure(missing);
    };
    auto* window = openStatement<TfrmChild>(request, desk, statement);
    nameCustomScreen(*window);
    return ScreenResult::window(window);
}

// A screen of one company whose rows stand in the database, each with the tables that it needs.
ScreenResult showOfCompany(const ScreenRequest& request, Desk& desk)
{
    const auto limit = [company = request.code.trimmed().toInt()](SelectStatement& select) {
        select.where("D.CO_CODE = ?", {company});
    };
    return show(request, desk, rowsOf(request), {.period = "YRC", .limit = limit});
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowCustomLayout", reported(CustomScreenFault, showOfCompany));
});

} // namespace

ScreenResult showLayoutOfGroup(const ScreenRequest& request, Desk& desk)
{
    QList<LayoutRow> rows = rowsOf(request);
    const CompanyCodes members = GetCoCodeList(request.module, request.code);
    const QString few = fewMembers(members);
    if (rows.isEmpty() || (few.isEmpty() && !chooseMembers(members)))
        return ScreenResult::noData();
    rows.removeFirst(); // the year, which stands above the figures
    const auto limit = [few](SelectStatement& select) {
        if (few.isEmpty())
            select.join(tmpCompanyTable(), "G", "G.CO_CODE = D.CO_CODE");
        else
            select.where("D.CO_CODE IN (" + few + ")");
    };
    return show(request, desk, rows, {.period = "YEAR", .limit = limit, .addsUp = true});
}
