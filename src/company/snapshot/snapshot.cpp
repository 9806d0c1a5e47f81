#include "company/snapshot/figure_grid.h"
#include "company/snapshot/frm_background.h"
#include "company/snapshot/news_and_events.h"
#include "company/snapshot/quote_grid.h"
#include "core/database/connection.h"
#include "core/figures/company_figures.h"
#include "core/session/session.h"
#include "platform/grid/prof_grid.h"
#include "reports/desk.h"
#include "reports/industry_house.h"
#include "reports/screen_registry.h"
#include "reports/window_money.h"

namespace {

// News and notices have a place here where the tree has them.
bool hasNews()
{
    return !g_Connection
                ->selectValue("SELECT 1 FROM COMPANYCHILDTREE WHERE CHILDNAME = 'NEWS' AND ACTIVE = 'T'")
                .isNull();
}

ScreenResult showSnapshot(const ScreenRequest& request, Desk& desk, Accounts accounts)
{
    const int code = request.code.trimmed().toInt();
    CompanyFigures company(*g_Connection, code, accounts);
    const bool hasFigures = !company.years().isEmpty() || !company.quarters().isEmpty();
    if (!hasFigures && (accounts == Accounts::Consolidated || !findListing(code)))
        return ScreenResult::noData();

    const MoneyView money = moneyFor(request, desk.findWindow<TfrmBackground>(request));
    GridDocument quotes = quoteGrid(code);
    GridDocument figures = figureGrid(company);
    showMoney(quotes, money);
    showMoney(figures, money);

    auto* window = desk.windowFor<TfrmBackground>(request);
    window->setMoney(money);
    getIndHouse(*window);
    window->setFormerName(
        g_Connection->selectValue("SELECT TRIM(CO_OLDNAME) FROM NEWCOMPDATA WHERE CO_CODE = ?", {code})
            .toString());
    window->fillPart(window->GrdQuote, quotes);
    window->fillPart(window->grdFinData, figures);
    const bool news = hasNews();
    if (news) {
        window->fillPart(window->grdAnnouncements, latestNews(code));
        window->fillPart(window->grdevents, latestEvents(code));
    }
    window->grdAnnouncements->setVisible(news);
    window->grdevents->setVisible(news);
    window->drawChart();
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowSnapshot", [](const ScreenRequest& request, Desk& desk) {
        return showSnapshot(request, desk, Accounts::Standalone);
    });
    registry.add("ShowConsolidatedSnapshot", [](const ScreenRequest& request, Desk& desk) {
        return showSnapshot(request, desk, Accounts::Consolidated);
    });
});

} // namespace
