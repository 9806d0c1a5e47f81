#include "core/session/session.h"
#include "finance/company_books.h"
#include "finance/results/result_columns.h"
#include "finance/results/result_window.h"
#include "reports/screen_registry.h"

namespace {

constexpr int QuartersShown = 4;

BookTables resultTables(const QString& figures)
{
    return {.figures = figures,
            .layout = "QUARTERLY_DISP_FMT",
            .subItems = "QUAT_SUB_DISP_FMT",
            .emptySubItem = "0"};
}

std::shared_ptr<Books> resultsOf(const ScreenRequest& request, const QString& table)
{
    return booksOf(request, resultTables(table));
}

// What a company has reported, each period beside the same one a year before and the change in per cent. The
// latest quarter always comes first, as it is what everybody looks for.
ScreenResult ShowQuarterlyResults(const ScreenRequest& request, Desk& desk)
{
    const auto quarters = resultsOf(request, "QUARTERLY");
    QList<StatementColumn> columns;
    for (const ResultComparison& comparison :
         withYearBefore(*quarters, quarters->periods().mid(0, QuartersShown)))
        columns << resultColumns(comparison, "VAR [%]", true, true);

    TFrmBsPL* window = showResults(request, desk, {quarters}, columns);
    if (!window)
        return ScreenResult::noData();
    offerSegments(*window, {.name = "SEGMENTRESULT", .kind = 0, .results = "Q"});
    return ScreenResult::window(window);
}

// The latest first half, second half and full year, each beside the one before it.
ScreenResult ShowHalfYearlyResults(const ScreenRequest& request, Desk& desk)
{
    const std::pair<BookPeriod::Kind, const char*> kinds[] = {
        {BookPeriod::FirstHalf, "VAR [%] 1st Half"},
        {BookPeriod::SecondHalf, "VAR [%] 2nd Half"},
        {BookPeriod::FullYear, "VAR [%] FullYear"},
    };
    const auto halves = resultsOf(request, "HYREPORTED");
    const bool newestFirst = g_Session.settings.newestYearFirst();
    QList<StatementColumn> columns;
    for (const auto& [kind, changeHeading] : kinds) {
        for (const ResultComparison& comparison : withOneBefore(halves->periods(kind), 1))
            columns << resultColumns(comparison, changeHeading, newestFirst, true);
    }

    TFrmBsPL* window = showResults(request, desk, {halves}, columns);
    if (!window)
        return ScreenResult::noData();
    offerSegments(*window, {.name = "SEGMENTRESULT", .kind = 0, .results = "H"});
    return ScreenResult::window(window);
}

// Years, or nine months of each under the node "9 MONTHS".
ScreenResult ShowFullYearlyResults(const ScreenRequest& request, Desk& desk)
{
    const bool isNineMonths = request.hParent.compare("9 MONTHS", Qt::CaseInsensitive) == 0;
    const auto results = resultsOf(request, "HYREPORTED");
    const bool newestFirst = g_Session.settings.newestYearFirst();
    const QList<BookPeriod> years = ofLatestYears(
        results->periods(isNineMonths ? BookPeriod::NineMonths : BookPeriod::FullYear), g_FinanceYears);
    QList<StatementColumn> columns;
    for (const ResultComparison& comparison : withOneBefore(years, int(years.size()))) {
        const QList<StatementColumn> compared = resultColumns(
            comparison, isNineMonths ? "VAR [%] 9 Months" : "VAR [%] FullYear", newestFirst, false);
        columns = newestFirst ? columns + compared : compared + columns;
    }

    TFrmBsPL* window = showResults(request, desk, {results}, columns);
    if (!window)
        return ScreenResult::noData();
    offerSegments(*window, {.name = "SEGMENTRESULT", .kind = 0, .results = isNineMonths ? "9" : "F"});
    return ScreenResult::window(window);
}

// Four quarters and two years side by side.
ScreenResult ShowResultsAtAGlance(const ScreenRequest& request, Desk& desk)
{
    const auto quarters = resultsOf(request, "QUARTERLY"), years = resultsOf(request, "HYREPORTED");
    const bool newestFirst = g_Session.settings.newestYearFirst();
    QList<StatementColumn> columns;
    for (const ResultComparison& comparison :
         withYearBefore(*quarters, quarters->periods().mid(0, QuartersShown)))
        columns << resultColumns(comparison, "VAR [%]", newestFirst, true);
    for (const ResultComparison& comparison : withOneBefore(years->periods(BookPeriod::FullYear), 1))
        columns << resultColumns(comparison, "VAR [%]", newestFirst, false);

    TFrmBsPL* window = showResults(request, desk, {quarters, years}, columns);
    return window ? ScreenResult::window(window) : ScreenResult::noData();
}

const ScreenFile screens([](ScreenRegistry& registry) {
    const QString quarterly = "Error in Function Quaterly results in module Finance - ";
    registry.add("ShowQuarterlyResults", reported(quarterly, ShowQuarterlyResults));
    registry.add("ShowHalfYearlyResults",
                 reported("Error in the function Half Yearly-FINANCE- ", ShowHalfYearlyResults));
    registry.add("ShowFullYearlyResults",
                 reported("Error in the function full Yearly-FINANCE- ", ShowFullYearlyResults));
    registry.add("ShowResultsAtAGlance", reported(quarterly, ShowResultsAtAGlance));
});

} // namespace
