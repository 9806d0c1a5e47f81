#include "reports/window_money.h"

#include "core/session/session.h"
#include "platform/grid/prof_grid.h"
#include "reports/desk.h"
#include "reports/tools/column_widths.h"
#include "reports/tools/grid_statistics.h"
#include "reports/tools/subtotals.h"

namespace {

// Rupees stand in for a currency that is no more, or has no rates.
MoneyView load(const QString& currency, const QString& unit)
{
    const bool isBase = currency.trimmed().compare(MoneyView::BaseCurrency, Qt::CaseInsensitive) == 0;
    if (!isBase && g_Connection) {
        if (const MoneyView money = loadMoneyView(*g_Connection, currency, unit); money.rateFor(0))
            return money;
    }
    return MoneyView(MoneyView::BaseCurrency, MoneyView().label(), unit, {}); // crores without a unit
}

} // namespace

MoneyView moneyFor(const ScreenRequest& request, const ReportWindow* window)
{
    if (!request.currency.isEmpty())
        return load(request.currency, request.unit);
    if (window && window->ownMoney())
        return *window->ownMoney();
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
    window.setMoney(money);
    window.moneyChanged();
    for (TProfGrid* grid : std::as_const(grids)) {
        const GridDocument::Batch batch(grid->document());
        updateSubtotals(grid->document());
        updateStatistics(grid->document());
        widenColumns(*grid);
    }
    return true;
}

bool changeMoney(ReportWindow& window, const std::optional<MoneyView>& own)
{
    if (window.staysInRupees())
        return false;
    window.setOwnMoney(own);
    emit window.identityChanged(); // of figures without amounts, only the status bar tells it
    if (!window.followMoney(moneyOf(window)) && window.money())
        window.desk().present(window.openAgain());
    return true;
}

void followUserMoney(Desk& desk)
{
    const MoneyView money = moneyFor({});
    for (ReportWindow* window : desk.windows()) {
        if (!window->ownMoney() && !window->staysInRupees())
            window->followMoney(money);
    }
}
