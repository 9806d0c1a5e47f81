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
    bool isMoney = false;
    for (TProfGrid* grid : window.grids()) {
        if (!hasMoney(grid->document()))
            continue;
        isMoney = true;
        const GridDocument::Batch batch(grid->document());
        showMoney(grid->document(), money);
        updateSubtotals(grid->document());
        updateStatistics(grid->document());
        widenColumns(*grid);
    }
    if (isMoney)
        window.setCurrencyCaption(money.caption());
    return isMoney;
}

void openAgain(ReportWindow& window)
{
    ScreenRequest request = window.request();
    request.currency = window.fcCode;
    request.unit = window.fcValue;
    request.rebuild = true;
    Desk& desk = window.desk();
    desk.present(desk.open(request));
}

void changeMoney(ReportWindow& window, const MoneyView& money)
{
    window.fcCode = money.currency();
    window.fcValue = money.unit();
    if (!window.followMoney(money))
        openAgain(window);
}

void followUserMoney(Desk& desk)
{
    const MoneyView money = moneyFor({});
    for (ReportWindow* window : desk.windows()) {
        if (window->fcCode.isEmpty())
            window->followMoney(money);
    }
}
