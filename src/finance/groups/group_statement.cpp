#include "finance/groups/group_statement.h"

#include "reports/screen_request.h"

namespace {

using C = GroupChoices;

QList<LayoutRow> rowsShown(QList<LayoutRow> rows, const GroupChoices& choices)
{
    rows.removeIf([&choices](const LayoutRow& row) {
        return choices.isCommonSize() ? !row.inRatios
                                      : !choices.isComparative() && row.other("AGG_DISPLAY") != "F";
    });
    while (!rows.isEmpty() && rows.last().isSeparator())
        rows.removeLast();
    return rows;
}

// Totals open where all rows are, and in the balance sheets of industries.
QList<LayoutRow> withoutTotals(QList<LayoutRow> rows, const GroupChoices& choices)
{
    for (LayoutRow& row : rows)
        row.opens &= choices.level == C::Detailed || row.font.compare("TotalFont", Qt::CaseInsensitive) != 0;
    return rows;
}

// The balance sheet, or profit and loss account, of an industry, a house or a peer set.
ScreenResult showGroupStatement(const ScreenRequest& request, Desk& desk, const QString& routine)
{
    const bool isBalance = routine == "ShowGroupBalanceSheet";
    GroupScreen screen = statementScreen(isBalance ? "B" : "P");
    screen.opensWithoutBooks = isBalance;
    const bool totalsOpen = isBalance && request.module == "INDUSTRY";
    screen.rows = [totalsOpen](const QList<LayoutRow>& layout, const GroupChoices& choices) {
        const QList<LayoutRow> rows = rowsShown(layout, choices);
        return totalsOpen && !choices.isComparative() ? rows : withoutTotals(rows, choices);
    };
    return showGroup(request, desk, routine, screen);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    for (const QString routine : {"ShowGroupBalanceSheet", "ShowGroupProfitLoss"}) {
        registry.add(routine, reported("Error in Function Industry balance sheet in module Finance - ",
                                       [routine](const ScreenRequest& request, Desk& desk) {
                                           return showGroupStatement(request, desk, routine);
                                       }));
    }
});

} // namespace

GroupScreen statementScreen(const QString& statement)
{
    return {.tables = statementTables(statement),
            .offer = {.views = {C::Actual, C::CommonSize, C::CommonCompanies},
                      .hasLevels = true,
                      .hasAnnual = true,
                      .comparesAll = true},
            .baseMark = statement == "P" ? "PLCS" : "BCS1",
            .rows = rowsShown};
}
