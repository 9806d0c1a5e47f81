#pragma once

#include "core/figures/books.h"
#include "reports/statement/statement_grid.h"

// What the company of a request has published in some tables.
std::shared_ptr<Books> booksOf(const ScreenRequest& request, const BookTables& tables);

// Its latest years, as many and in the order that the user wants, with every row of the layout.
StatementGrid yearStatement(const std::shared_ptr<Books>& books);
