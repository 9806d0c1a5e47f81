#include "core/session/session.h"
#include "finance/company_books.h"
#include "finance/statements/statement_choices.h"
#include "reports/screen_registry.h"

namespace {

const BookTables Own{.figures = "CASHFLOW", .layout = "CF_CONDENSED_FMT", .subItems = "CF_DETAILED_FMT"};
const BookTables Consolidated{
    .figures = "CONS_CASHFLOW", .layout = "CONS_CF_CONDENSED_FMT", .subItems = "CONS_CF_DETAILED_FMT"};

const QStringList Details = {"Condensed", "Detailed"};

// The detailed statement is the condensed one with every row open.
ScreenResult showCashFlow(const ScreenRequest& request, Desk& desk)
{
    const bool isOwn = request.hChild.compare("CASH FLOW", Qt::CaseInsensitive) == 0;
    const auto books = booksOf(request, isOwn ? Own : Consolidated);
    StatementGrid statement = yearStatement(books);
    if (statement.isEmpty())
        return ScreenResult::noData();
    const QString detail =
        entryOf(Details, wantedChoice(request, "detail", desk.findWindow<TFrmBsPL>(request), "CmbDetail"));
    statement.subItems = [books](const LayoutRow& row) { return books->subItems(row); };
    statement.allOpen = detail != Details.first();
    statement.splitColumns = g_SplitScreens;

    auto* window = openStatement(request, desk, statement);
    window->setGo([window, &desk] { return desk.run("ShowCashFlow", window->request()); }, "Button1");
    window->setEntries("CmbDetail", Details)->selectText(detail);
    window->showLists({"CmbDetail"});
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ShowCashFlow", showCashFlow); });

} // namespace
