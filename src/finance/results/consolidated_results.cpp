#include "core/session/session.h"
#include "finance/company_books.h"
#include "finance/results/result_columns.h"
#include "finance/results/result_window.h"
#include "reports/screen_registry.h"

namespace {

struct PeriodOfResults
{
    const char* node; // above that of the screen
    const char* figures;
    QList<BookPeriod::Kind> kinds; // none: all there are
    const char* segments;
};

const PeriodOfResults Periods[] = {
    {"QUARTERLY", "CONQUARTERLY", {}, "Q"},
    {"HALF YEARLY", "CONHYREPORTED", {BookPeriod::FirstHalf, BookPeriod::SecondHalf}, "H"},
    {"9 MONTHS", "CONHYREPORTED", {BookPeriod::NineMonths}, "9"},
    {"FULL YEARLY", "CONHYREPORTED", {BookPeriod::FullYear}, "F"},
};

// Rows may name the factor that makes figures per share of their period comparable with today's.
const JoinedColumn Factor{.name = "FACTOR",
                          .table = "HILOW",
                          .condition = "HILOW.CO_CODE = D.CO_CODE AND HILOW.YRC = D.YRC",
                          .missing = 1};

QList<StatementColumn> columnsOf(const Books& books, const QList<BookPeriod>& periods)
{
    QList<StatementColumn> columns;
    for (ResultComparison& comparison : withYearBefore(books, periods)) {
        if (comparison.before && !periods.contains(*comparison.before))
            comparison.before.reset();
        columns << resultColumns(comparison, "VAR %", g_Session.settings.newestYearFirst(), true);
    }
    return columns;
}

// The results of a company with its subsidiaries, each period beside the same one a year before.
ScreenResult showConsolidatedResults(const ScreenRequest& request, Desk& desk)
{
    const auto* shown =
        std::find_if(std::begin(Periods), std::end(Periods) - 1, [&request](const PeriodOfResults& period) {
            return request.hParent.compare(QLatin1String(period.node), Qt::CaseInsensitive) == 0;
        });
    const auto books = booksOf(request, {.figures = shown->figures,
                                         .layout = "CONH_QUARTERLY_DISP_FMT",
                                         .subItems = "CONSOL_QUAT_SUB_DISP_FMT",
                                         .subItemsShown = {},
                                         .joined = {Factor}});
    QList<StatementColumn> columns;
    if (shown->kinds.isEmpty())
        columns = columnsOf(*books, ofLatestYears(books->periods(), g_FinanceYears));
    for (const BookPeriod::Kind kind : shown->kinds)
        columns << columnsOf(*books, ofLatestYears(books->periods(kind), g_FinanceYears));

    TFrmBsPL* window = showResults(request, desk, {books}, columns);
    if (!window)
        return ScreenResult::noData();
    offerSegments(*window, {.name = "CONSEGMENTRESULT", .kind = 0, .results = shown->segments});
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    const auto results =
        reported("Error in Function Consolidated Quarterly in module Finance - ", showConsolidatedResults);
    registry.add("ShowConsolidatedQuarterlyResults", results);
    registry.add("ShowConsolidatedResults", results);
});

} // namespace
