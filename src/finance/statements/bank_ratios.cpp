#include "finance/company_books.h"
#include "reports/screen_registry.h"

namespace {

const BookTables Tables{.figures = "BANKKEY", .layout = "BANKKEY_FMT", .empty = 0.0};

// The ratios that a bank reports to its supervisor. No currency changes them.
ScreenResult showBankRatios(const ScreenRequest& request, Desk& desk)
{
    const auto books = booksOf(request, Tables);
    StatementGrid ratios = yearStatement(books);
    if (books->displayType() != "BANK" || ratios.isEmpty())
        return ScreenResult::noData();
    ratios.isMoney = false;
    TfrmChild* window = openStatement<TfrmChild>(request, desk, ratios);
    window->stayInRupees(); // business and profit per employee
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowBankRatios",
                 reported("Error in Function Bank Ratio in module Finance - ", showBankRatios));
});

} // namespace
