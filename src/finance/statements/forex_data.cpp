#include "core/database/connection.h"
#include "core/session/session.h"
#include "finance/company_books.h"
#include "reports/screen_registry.h"
#include "reports/statement/statement_views.h"

namespace {

const char* const Layout = "SELECT * FROM GENDISPFMT WHERE MAINMODULE = ? AND MODULE = ? AND SUBMODULE = ? "
                           "AND DISPLAY_DETAILED = 'T' ORDER BY ROWCOLNO";

// What a company earns and spends abroad.
ScreenResult showForexData(const ScreenRequest& request, Desk& desk)
{
    const auto books = booksOf(request, {.figures = "IMPEXP", .layout = "", .empty = ""});
    const QList<LayoutRow> rows =
        layoutRows(g_Connection->select(Layout, {request.module, request.hParent, request.hChild}));
    if (books->periods().isEmpty() || rows.isEmpty())
        return ScreenResult::noData();
    return ScreenResult::window(openStatement<TfrmChild>(
        request, desk,
        {.columns = yearColumns(*books, g_FinanceYears, g_Session.settings.newestYearFirst()),
         .rows = rows,
         .figure = figuresOf(books)}));
}

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ShowForexData", showForexData); });

} // namespace
