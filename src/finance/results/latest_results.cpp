#include "core/database/connection.h"
#include "core/session/session.h"
#include "finance/company_books.h"
#include "finance/results/result_notes.h"
#include "platform/grid/prof_grid.h"
#include "reports/column_headings.h"
#include "reports/screen_registry.h"

namespace {

// One record with the figures of six periods: LQSTO are the sales of the latest quarter.
const char* const Latest = "SELECT N.DISP_TYPE, L.* FROM LATRES L LEFT JOIN NEWCOMPDATA N ON N.CO_CODE = "
                           "L.CO_CODE WHERE L.CO_CODE = ?";

struct Block
{
    const char* caption;
    const char* latest;
    const char* before;
    const char* changeHeading;
    VarianceColumn change;
    const char* results; // that have its notes
    int kind = 0;        // of a half or a year
};

const Block Blocks[] = {
    {"Quarter Ended", "LQ", "PQ", "(% Var)", {.hasMarks = true}, "QUARTERLY"},
    {"YTD / Latest Half",
     "LFH",
     "PFH",
     "(% Var)",
     {.pattern = "0.00", .hasMarks = true, .marksAreZero = true},
     "HYREPORTED",
     BookPeriod::FirstHalf},
    {"Year Ended", "LFY", "PFY", "(%Var)", {.hasMarks = true}, "HYREPORTED", BookPeriod::FullYear},
};

const QStringList Items = {"STO", "OINC", "OP", "INT", "GP", "DEPN", "PBT", "TAX", "DEFTAX", "NP"};
const QString OtherIncome = "OINC";
const char* const BankNote =
    "** For banks, term-lending institutions, housing finance companies, NBFCs and investment companies, "
    "Operating Income includes other income.";

int endOf(const QString& period, const TRecordSet& record)
{
    return record.FieldByNameAsInteger(period + "YRC");
}

// Empty for quarters, which are all alike.
QString monthsOf(const QString& period, const TRecordSet& record)
{
    const QString column = period + "NOM";
    return record.HasField(column) ? record.FieldByNameAsString(column) : QString();
}

// "(Sep 26)", or "(Mar 26)  (12)".
StatementColumn columnOf(const Block& block, const char* period, const TRecordSet& record)
{
    static const QStringList names = {"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                      "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
    const int end = endOf(period, record);
    QString heading =
        QString("(%1 %2)").arg(names.value(end % 100 - 1)).arg(end / 100 % 100, 2, 10, QChar('0'));
    if (block.kind == BookPeriod::FullYear)
        heading += "  (" + monthsOf(period, record) + ")";
    return {.heading = heading,
            .period = {.table = block.results, .period = end, .number = block.kind},
            .key = period,
            .caption = block.caption,
            .hasNotes = true};
}

// Both periods, as far as there are any, and the change when they are equally long.
QList<StatementColumn> columnsOf(const Block& block, const TRecordSet& record)
{
    QList<StatementColumn> columns;
    for (const char* period : {block.latest, block.before}) {
        if (endOf(period, record) != 0)
            columns << columnOf(block, period, record);
    }
    if (columns.size() == 2 && monthsOf(block.latest, record) == monthsOf(block.before, record)) {
        columns << changeColumn(block.changeHeading, columns.at(0), columns.at(1), block.change);
        columns.last().caption = block.caption;
    }
    return columns;
}

// A half that ended before the latest quarter is old news, and one of another length no comparison.
bool isHalfShown(const TRecordSet& record)
{
    return endOf("LFH", record) == endOf("LQ", record) && monthsOf("LFH", record) == monthsOf("PFH", record);
}

// Captions come from the display formats; the items fill them in their order.
QList<LayoutRow> rowsOf(const ScreenRequest& request, bool isBank)
{
    QStringList items = Items;
    if (isBank)
        items.removeOne(OtherIncome);
    QList<LayoutRow> rows;
    for (const ColumnHeading& heading : columnHeadings(request, isBank ? "BN" : "NB").mid(1)) {
        const bool isSkipped = heading.text == "Other Operating Income" && items.value(0) != OtherIncome;
        rows << LayoutRow{.rowNo = int(rows.size()),
                          .field = isSkipped || items.isEmpty() ? QString() : items.takeFirst(),
                          .caption = heading.text,
                          .currOpt = heading.currOpt};
    }
    return rows;
}

// The record tells when a half or a year ended, not how its results count it.
ScreenResult openNotes(GridWindow& window, const StatementColumn& column)
{
    const Books books(*g_Connection, window.identity().code.trimmed().toInt(),
                      {.figures = column.period.table, .layout = {}});
    for (const BookPeriod& period : books.periods()) {
        if (period.period == column.period.period && period.isYear() == column.period.isYear()) {
            ShowResultNotesPopup(window, period);
            return ScreenResult::nothing();
        }
    }
    return ScreenResult::noData();
}

void addNote(GridDocument& grid, const QString& text)
{
    constexpr int twoLines = 36;
    const int row = grid.appendRow();
    grid.merge(1, row, grid.colCount() - 1, row);
    grid.setText(1, row, text);
    grid.setFormat(1, row, {.align = Qt::AlignLeft, .wrap = true});
    grid.setRowHeight(row, twoLines);
}

// The latest quarter, half-year and year beside those before them.
ScreenResult showLatestResults(const ScreenRequest& request, Desk& desk)
{
    const TRecordSet record = g_Connection->select(Latest, {request.code.trimmed()});
    if (record.Eof())
        return ScreenResult::noData();
    const QString type = record.FieldAsString(0).trimmed().toUpper();
    const bool isBank = type == "BANK" || type == "FIN" || type == "FIIT";

    StatementGrid results{.headingName = "Particulars", .rows = rowsOf(request, isBank)};
    for (const Block& block : Blocks) {
        if (block.latest != QLatin1String("LFH") || isHalfShown(record))
            results.columns << columnsOf(block, record);
    }
    if (results.isEmpty())
        return ScreenResult::noData();
    results.figure = [record](const LayoutRow& row, const StatementColumn& column) -> Figure {
        const Value figure = record.FieldByNameAsVariant(column.key + row.field);
        return figure.isNull() ? Figure("") : Figure(figure.toDouble());
    };
    results.openNotes = openNotes;
    auto* window = openStatement<TfrmChild>(request, desk, results);
    if (isBank)
        addNote(window->document(), BankNote);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowLatestResults",
                 reported("Error in Function Latest Results in module Finance - ", showLatestResults));
});

} // namespace
