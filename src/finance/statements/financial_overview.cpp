#include "core/figures/number.h"
#include "finance/company_books.h"
#include "platform/grid/prof_grid.h"
#include "reports/screen_registry.h"

namespace {

const BookTables Own{.figures = "FINVIEW", .layout = "FINVIEW_DISP_FMT_PLUS"};
const BookTables Consolidated{.figures = "CONSFINVIEW", .layout = "CONSFINVIEW_DISP_FMT"};

// Rows of growth by their captions, and whose growth they show.
const QHash<QString, QString> Growth{
    {"ROG-Net Worth (%)", "NETWORTH"},
    {"ROG-Capital Employed (%)", "CAPEMP"},
    {"ROG-Gross Block (%)", "GBL"},
    {"ROG-Total Assets (%)", "TOTASSET"},
    {"ROG-Gross Sales (%)", "STO"},
    {"ROG-Net Sales (%)", "NETSTO"},
    {"ROG-Cost of Production (%)", "COP"},
    {"ROG-PBIDT (%)", "PBIDT"},
    {"ROG-PBDT (%)", "PBDT"},
    {"ROG-PBIT (%)", "PBIT"},
    {"ROG-PBT (%)", "PBT"},
    {"ROG-PAT (%)", "PAT"},
    {"ROG-CP (%)", "CP"},
    {"ROG-Revenue earnings in forex (%)", "REVEARN"},
    {"ROG-Revenue expenses in forex (%)", "REVEXPN"},
    {"ROG-Market Capitalisation (%)", "MCAP"},
};

// Of an amount over the year before, each at the rate of its own time.
Number growthOf(Books& books, const LayoutRow& amount, const BookPeriod& year, const MoneyView& money)
{
    const std::optional<BookPeriod> before = books.yearBefore(year);
    const auto shown = [&](const BookPeriod& period) {
        const std::optional<double> stored = books.figure(amount, period).value;
        return Number(stored ? money.shown(*stored, MoneyKind::Amount, period.period) : std::nullopt);
    };
    return before ? growth(shown(year), shown(*before)) : Number();
}

// Growth is stored for rupees. In another currency it is that of the figures shown.
void followMoney(GridWindow& window, Books& books)
{
    GridDocument& grid = window.document();
    const GridDocument::Batch batch(grid);
    const MoneyView money = window.money().value_or(MoneyView());
    for (int row = grid.fixedRows(); row < grid.rowCount(); ++row) {
        const QString amount = Growth.value(grid.text(0, row).trimmed());
        for (int col = 1; col < grid.colCount() && !amount.isEmpty(); ++col) {
            const std::optional<BookPeriod> year = books.period(grid.colData(col).period);
            if (!year || !grid.baseNumber(col, row))
                continue;
            if (money.isBaseCurrency())
                grid.showBase(col, row);
            else if (const Number percent = growthOf(books, {.field = amount}, *year, money))
                grid.showNumber(col, row, percent.value());
            else
                grid.showText(col, row, "N.A");
        }
    }
}

// The layout keeps its rows in their places with more lines than anybody needs.
QList<LayoutRow> withSingleLines(const QList<LayoutRow>& rows)
{
    QList<LayoutRow> shown;
    for (const LayoutRow& row : rows) {
        if (shown.isEmpty() || !row.isSeparator() || !shown.last().isSeparator())
            shown << row;
    }
    return shown;
}

ScreenResult showFinancialOverview(const ScreenRequest& request, Desk& desk)
{
    const bool isOwn = request.hChild.compare("FINANCIAL OVERVIEW", Qt::CaseInsensitive) == 0;
    const auto books = booksOf(request, isOwn ? Own : Consolidated);
    StatementGrid overview = yearStatement(books);
    if (overview.isEmpty())
        return ScreenResult::noData();
    overview.rows = withSingleLines(overview.rows);
    // An empty amount is 0. Growth that nobody could work out isn't.
    overview.figure = [books](const LayoutRow& row, const StatementColumn& column) {
        const Figure figure = books->figure(row, column.period);
        return figure.value || Growth.contains(row.caption) ? figure : Figure(0.0);
    };
    auto* window = openStatement<TfrmChild>(request, desk, overview);
    followMoney(*window, *books);
    window->onMoneyChange([window, books](const MoneyView&) { followMoney(*window, *books); });
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add(
        "ShowFinancialOverview",
        reported("Error in Function Financial Overview in module Finance - ", showFinancialOverview));
});

} // namespace
