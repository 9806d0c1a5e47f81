#include "reports/window_money.h"

#include "core/session/session.h"
#include "platform/grid/prof_grid.h"
#include "reports/report_window.h"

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

void changeMoney(ReportWindow& window, const MoneyView& money)
{
    window.fcCode = money.currency();
    window.fcValue = money.unit();
    for (TProfGrid* grid : window.grids())
        showMoney(grid->document(), money);
    window.setIdentity(window.identity(), money.caption());
}
