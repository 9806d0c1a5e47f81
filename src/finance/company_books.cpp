#include "finance/company_books.h"

#include "core/session/session.h"
#include "reports/statement/statement_views.h"

std::shared_ptr<Books> booksOf(const ScreenRequest& request, const BookTables& tables)
{
    return std::make_shared<Books>(*g_Connection, request.code.trimmed().toInt(), tables);
}

StatementGrid yearStatement(const std::shared_ptr<Books>& books)
{
    return {.columns = yearColumns(*books, g_FinanceYears, g_Session.settings.newestYearFirst()),
            .rows = books->rows(),
            .figure = figuresOf(books)};
}
