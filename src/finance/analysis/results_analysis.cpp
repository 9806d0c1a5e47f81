#include "core/colours/colour_scheme.h"
#include "finance/analysis/analysed_results.h"
#include "finance/analysis/segment_blocks.h"
#include "reports/screen_registry.h"
#include "reports/statement/statement_grid.h"

namespace {

struct Variant
{
    const char* kind;
    const char* layout;
    const char* prefix; // of the tables with the results
};

const Variant Variants[] = {{"BANK", "BANKRESULTS_ANALYSIS_FMT", ""},
                            {"CON", "CONRESULTS_ANALYSIS_FMT", "CON"},
                            {"", "RESULTS_ANALYSIS_FMT", ""}};

const SegmentCaptions Captions{"SEGMENT RESULTS",  "Sales",          "PBIT",
                               "Capital Employed", "PBIT Margin(%)", "ROCE(%)"};

// A period and the one a year before it.
struct Pair
{
    QString caption;
    QColor colour;
    StatementColumn now;
    StatementColumn before;
};

// Layouts of this length leave it to the program how, in the year so far, their second row follows from the
// first and the third.
constexpr int MarginRow = 2;
constexpr int LastRowThen = 34;
const char* const MarginFormulas = "E5/E3*100, F5/F3*100";

QStringList formulasOf(const LayoutRow& row, const QList<LayoutRow>& rows)
{
    const auto last = std::find_if(rows.crbegin(), rows.crend(),
                                   [](const LayoutRow& other) { return !other.field.isEmpty(); });
    const bool isMargin = row.rowNo == MarginRow && last != rows.crend() && last->rowNo == LastRowThen;
    return formulasIn(isMargin ? MarginFormulas : row.other("FORMULA"));
}

Figure figureOf(AnalysedResults& results, const LayoutRow& row, const StatementColumn& column)
{
    const QStringList formulas =
        AnalysedResults::isYearToDate(column) ? formulasOf(row, results.rows()) : QStringList();
    if (formulas.isEmpty())
        return results.figure(row, column);
    if (results.periodsIn(column).isEmpty())
        return "-";
    const bool isLatest = column.period == results.quarters().first();
    return Figure::ofFormula(formulas.value(isLatest ? 0 : 1), "-");
}

// The segments have columns of their own: beside each pair its change, and what part of the total each has
// now.
enum SegmentPart { Now, Before, Change, Share, Parts };

Figure segmentFigure(SegmentBlocks& segments, const AnalysedResults& results, const LayoutRow& row,
                     const Pair& pair, int part)
{
    const QList<BookPeriod> periods = results.periodsIn(part == Before ? pair.before : pair.now);
    Number figure = segments.figure(row, periods);
    if (part == Change) {
        Number before = segments.figure(row, results.periodsIn(pair.before));
        if (pair.now.period.isYear() && pair.before.period.isYear())
            evenOut(row.field, figure, pair.now.period.months, before, pair.before.period.months);
        figure = percentChange(figure, before);
    }
    if (part == Share)
        figure = ratio(figure, segments.total(row, periods)) * 100;
    return figure ? Figure(figure.value(), "0.00", part == Change ? signColour(figure.value()) : QColor())
                  : "-";
}

StatementGrid segmentTable(SegmentBlocks& segments, const AnalysedResults& results, const QList<Pair>& pairs)
{
    StatementGrid table{.headingName = "Segments", .isMoney = false};
    QList<BookPeriod> periods;
    for (const Pair& pair : pairs) {
        periods << results.periodsIn(pair.now) << results.periodsIn(pair.before);
        for (const QString& heading :
             QStringList{pair.now.heading, pair.before.heading, "Var (%)", "% to Total"})
            table.columns << StatementColumn{.heading = heading,
                                             .key = QString::number(table.columns.size()),
                                             .caption = pair.caption,
                                             .colour = pair.colour};
    }
    table.rows = segments.rows(periods);
    for (LayoutRow& row : table.rows)
        row.currOpt = "N"; // so that the changes of the columns above leave it alone
    table.figure = [&, pairs](const LayoutRow& row, const StatementColumn& column) {
        const int index = column.key.toInt();
        return segmentFigure(segments, results, row, pairs.at(index / Parts), index % Parts);
    };
    return table;
}

// Below the other one, in the columns that are to be seen there; the last takes all that remain. The title
// stands above the headings.
void appendTable(GridDocument& grid, GridDocument table)
{
    const int headings = table.fixedRows();
    table.moveRow(headings, 0);
    for (int row = 0; row <= headings; ++row) {
        table.setRowData(row, {.currOpt = "N"});
        table.setFormat(QRect(0, row, table.colCount(), 1),
                        {.background = userColours().colour("FIXED_ROW")});
    }
    for (int col = 1; col < grid.colCount() && col < table.colCount(); ++col) {
        if (!grid.isColVisible(col))
            table.insertCols(col);
    }
    const int last = table.colCount() - 1;
    table.setColCount(grid.colCount());
    const int gap = grid.appendRow();
    grid.merge(1, gap, grid.colCount() - 1, gap);
    for (int row = 0; row < table.rowCount(); ++row) {
        table.merge(last, row, table.colCount() - 1, row);
        grid.copyRow(table, row, grid.appendRow());
    }
}

// The latest quarter, the year so far and the latest year, each beside the one before, then older quarters;
// and the same for the segments.
ScreenResult showResultsAnalysis(const ScreenRequest& request, Desk& desk)
{
    const QString kind = request.options.value("kind").toString();
    const auto* variant = std::find_if(std::begin(Variants), std::end(Variants) - 1,
                                       [&kind](const Variant& variant) { return kind == variant.kind; });
    const auto results = std::make_shared<AnalysedResults>(request, variant->layout, variant->prefix);
    if (results->isEmpty() || (kind == "BANK" && results->displayType() != "BANK"))
        return ScreenResult::noData();

    const int latest = results->quarters().first().period;
    const QList<Pair> pairs{
        {"Quarter", 0xFBFBFF, results->quarter(latest), results->quarter(latest - 100)},
        {"Year-to-Date", 0xFFF3EC, results->yearToDate(latest), results->yearToDate(latest - 100)},
        {"Full Year", 0xF9FFF9, results->year(0), results->year(1)}};
    StatementGrid analysis{.unit = MoneyView().caption(), .rows = results->rows(), .isMoney = false};
    for (const Pair& pair : pairs)
        analysis.columns << grouped(pair.caption, pair.colour,
                                    {pair.now, pair.before, changeOf(pair.now, pair.before)});
    for (const int quarter : {latest - 200, results->quarters().value(1).period}) {
        if (quarter == 0)
            continue;
        const StatementColumn now = results->quarter(quarter);
        StatementColumn before = results->quarter(quarter - 100);
        before.isHidden = true;
        analysis.columns << grouped(" Other Info", 0xFAF4FF, {now, before, changeOf(now, before)});
    }
    nameColumns(analysis.columns);
    analysis.figure = [results](const LayoutRow& row, const StatementColumn& column) {
        return figureOf(*results, row, column);
    };

    GridDocument grid = statementDocument(analysis);
    SegmentBlocks segments(request.code.trimmed().toInt(), Captions,
                           QString(variant->prefix) + "SEGMENTRESULT");
    if (const StatementGrid table = segmentTable(segments, *results, pairs); !table.isEmpty())
        appendTable(grid, statementDocument(table));
    TFrmBsPL* window = openGrid<TFrmBsPL>(request, desk, grid);
    window->stayInRupees();
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowResultsAnalysis",
                 reported("Error in Function Results Analysis in module Finance - ", showResultsAnalysis));
});

} // namespace
