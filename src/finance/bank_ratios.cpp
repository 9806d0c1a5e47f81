#include "core/figures/books.h"
#include "core/session/session.h"
#include "reports/screen_registry.h"
#include "reports/screen_request.h"
#include "reports/statement/statement_grid.h"
#include "reports/statement/statement_views.h"

namespace {

const BookTables Tables{.figures = "BANKKEY", .layout = "BANKKEY_FMT", .empty = 0.0};

// The ratios that a bank reports to its supervisor. No currency changes them.
ScreenResult showBankRatios(const ScreenRequest& request, Desk& desk)
{
    const auto books = std::make_shared<Books>(*g_Connection, request.code.toInt(), Tables);
    if (books->displayType() != "BANK" || books->periods().isEmpty() || books->rows().isEmpty())
        return ScreenResult::noData();
    return ScreenResult::window(openStatement<TfrmChild>(
        request, desk,
        {.columns = yearColumns(*books, g_FinanceYears, g_Session.settings.newestYearFirst()),
         .rows = books->rows(),
         .figure = figuresOf(books),
         .isMoney = false}));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowBankRatios",
                 reported("Error in Function Bank Ratio in module Finance - ", showBankRatios));
});

} // namespace
