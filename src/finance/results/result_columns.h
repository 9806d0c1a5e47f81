#pragma once

#include "core/figures/books.h"
#include "reports/statement/statement_column.h"

// "2nd Qtr 202609", "Full Year 202603 (15)", "9 months 202512".
QString resultHeading(const BookPeriod& period);

// Those that ended in the latest years of which there are any.
QList<BookPeriod> ofLatestYears(const QList<BookPeriod>& periods, int count);

// A period beside the one that it is compared with, when there is one.
struct ResultComparison
{
    BookPeriod latest;
    std::optional<BookPeriod> before;
};

// Each period beside the one a year before it. A period that already stands beside a newer one isn't shown
// again.
QList<ResultComparison> withYearBefore(const Books& books, const QList<BookPeriod>& periods);
// The first `count` periods of a list, newest first, each beside the next one, however long before it ended.
QList<ResultComparison> withOneBefore(const QList<BookPeriod>& periods, int count);

// Both periods and the change in per cent. Nine months are compared with twelve as they were reported; the
// heading tells how long a period is.
QList<StatementColumn> resultColumns(const ResultComparison& comparison, const QString& changeHeading,
                                     bool newestFirst, bool hasNotes);
