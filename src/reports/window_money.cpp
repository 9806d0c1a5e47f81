#include "reports/window_money.h"

#include "core/session/session.h"
#include "platform/grid/prof_grid.h"
#include "reports/desk.h"
#include "reports/tools/column_widths.h"
#include "reports/tools/grid_statistics.h"
#include "reports/tools/subtotals.h"

namespace {

MoneyView load(const QString& currency, const QString& unit)
{
    const bool isBase = currency.trimmed().compare(MoneyView::BaseCurrency, Qt::CaseInsensitive) == 0;
    if (isBase || !g_Connection)
        return MoneyView(MoneyView::BaseCurrency, MoneyView().label(), unit, {});
    return loadMoneyView(*g_Connection, currency, unit);
}

} // namespace

MoneyView moneyFor(const ScreenRequest& request, const ReportWindow* window)
{
    if (!request.currency.isEmpty())
        return load(request.currency, request.unit);
    if (window && !window->fcCode.isEmpty())
        return load(window->fcCode, window->fcValue);
    return load(g_CurrCode, g_ValuesIn);
}

MoneyView moneyOf(const ReportWindow& window)
{
    return moneyFor({}, &window);
}

bool showMoneyIn(ReportWindow& window, const MoneyView& money)
{
    QList<TProfGrid*> grids = window.grids();
    grids.removeIf([](const TProfGrid* grid) { return !hasMoney(grid->document()); });
    if (grids.isEmpty())
        return false;
    for (TProfGrid* grid : std::as_const(grids))
        showMoney(grid->document(), money);
    const MoneyView before = window.money();
    window.setMoney(money);
    window.moneyChanged(before);
    for (TProfGrid* grid : std::as_const(grids)) {
        const GridDocument::Batch batch(grid->document());
        updateSubtotals(grid->document());
        updateStatistics(grid->document());
        widenColumns(*grid);
    }
    window.setCurrencyCaption(money.caption());
    return true;
}

void changeMoney(ReportWindow& window, const MoneyView& money)
{
    window.fcCode = money.currency();
    window.fcValue = money.unit();
    if (!window.followMoney(money))
        window.desk().present(window.openAgain());
}

void followUserMoney(Desk& desk)
{
    const MoneyView money = moneyFor({});
    for (ReportWindow* window : desk.windows()) {
        if (window->fcCode.isEmpty())
            window->followMoney(money);
    }
}
