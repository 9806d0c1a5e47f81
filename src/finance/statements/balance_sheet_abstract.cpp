#include "finance/company_books.h"
#include "reports/screen_registry.h"
#include "reports/statement/statement_views.h"

namespace {

const BookTables Tables{.figures = "ABSTRACT", .layout = "ABSTRACT_DISP_FMT"};

// Numbers of shares and of the register stand as they are stored; the latter may have letters.
Figure figureOf(const Value& stored, const QString& caption)
{
    const bool isNumber = caption.contains("NUMBER", Qt::CaseInsensitive);
    if (!isNumber && stored.type() != Value::Type::Text)
        return stored.toDouble();
    Figure figure;
    figure.text = stored.isNull() ? " - " : stored.toString();
    return figure;
}

// The headline figures of the latest year.
ScreenResult showBalanceSheetAbstract(const ScreenRequest& request, Desk& desk)
{
    const auto books = booksOf(request, Tables);
    StatementGrid abstract{.columns = yearColumns(*books, 1, true), .rows = books->rows()};
    if (abstract.isEmpty())
        return ScreenResult::noData();
    abstract.figure = [books](const LayoutRow& row, const StatementColumn& column) {
        return figureOf(books->stored(row, column.period), row.caption);
    };
    return ScreenResult::window(openStatement<TfrmChild>(request, desk, abstract));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add(
        "ShowBalanceSheetAbstract",
        reported("Error in Function balance sheet Abstract in module Finance - ", showBalanceSheetAbstract));
});

} // namespace
