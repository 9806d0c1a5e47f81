#include "core/session/session.h"
#include "finance/analysis/analysed_results.h"
#include "finance/analysis/segment_blocks.h"
#include "finance/company_books.h"
#include "platform/grid/grid_formula.h"
#include "reports/screen_registry.h"

namespace {

const BookTables Tables{.figures = "QUARTERLY",
                        .layout = "RESULT_ANALYSIS(AA)_FMT",
                        .hasExpressions = true,
                        .rowsShown = {},
                        .empty = "-"};

constexpr int QuartersRead = 10; // by the formulas
constexpr int QuartersShown = 8;

// Formulas name quarters by how long before the latest one they ended: B for that one, F for the same quarter
// a year earlier.
int placeOf(const BookPeriod& quarter, const Books& books)
{
    return monthsBetween(quarter.period, books.periods().first().period) / 3;
}

Figure figureOf(Books& books, const LayoutRow& row, const BookPeriod& quarter)
{
    const QStringList formulas = formulasIn(row.other("FORMULA"));
    return formulas.isEmpty() ? books.figure(row, quarter)
                              : Figure::ofFormula(formulas.value(placeOf(quarter, books)), "-");
}

// The latest eight quarters, and how they compare with those before.
ScreenResult showResultsAnalysisAA(const ScreenRequest& request, Desk& desk)
{
    const auto books = booksOf(request, Tables);
    StatementGrid analysis{.rows = books->rows(), .isMoney = false};
    for (const BookPeriod& quarter : books->periods().mid(0, QuartersRead))
        analysis.columns << StatementColumn{.heading = QString::number(quarter.period),
                                            .period = quarter,
                                            .caption = "QUARTERLY RESULTS (Curr: Rs in Cr.)",
                                            .letter = cellName(placeOf(quarter, *books) + 1, 0).chopped(1),
                                            .isHidden = analysis.columns.size() >= QuartersShown};
    if (analysis.isEmpty())
        return ScreenResult::noData();
    for (LayoutRow& row : analysis.rows) {
        if (row.field.isEmpty())
            row.field = row.other("FORMULA");
    }
    analysis.figure = [books](const LayoutRow& row, const StatementColumn& column) {
        return figureOf(*books, row, column.period);
    };
    addSegments(analysis, std::make_shared<SegmentBlocks>(request.code.trimmed().toInt(), RevenuesAndEbit),
                [](const StatementColumn& column) { return QList{column.period}; });
    TFrmBsPL* window = openStatement(request, desk, analysis);
    window->stayInRupees();
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add(
        "ShowResultsAnalysisAA",
        reported("Error in Function Results Analysis (AA) in module Finance - ", showResultsAnalysisAA));
});

} // namespace
