#include "screener/statistics/page/statistics_page.h"

#include "core/database/record_set.h"
#include "platform/grid/grid_scheme.h"
#include "platform/text/date_format.h"
#include "screener/statistics/page/company_statistics.h"

namespace {

// What the database has found for one group.
void writeFound(GridDocument& page, int column, int row, const TRecordSet& records, int field,
                const QString& pattern)
{
    const FieldCategory type = records.FieldType(field);
    if (records.FieldIsNull(field))
        page.setText(column, row, "--");
    else if (type == ftString)
        page.setText(column, row, records.FieldAsString(field).trimmed());
    else if (type == ftDate || type == ftDateTime || type == ftTimeStamp)
        page.setText(column, row, formatDate(records.FieldAsDate(field), u"dd/MM/yyyy"));
    else
        page.setNumber(column, row, records.FieldAsFloat(field), pattern);
}

} // namespace

ScreenerSheet statisticsPage(ScreenerSheet source, const StatisticsChoice& choice)
{
    GridDocument& grid = source.grid;
    const int columns = grid.colCount();
    const bool hasCompanies = !choice.rowsOf(StatisticsGroup::Company).isEmpty();
    if (hasCompanies) {
        addCompanyStatistics(grid, choice);
    } else {
        grid.reset(firstField, 1); // without headings: groups bring their own
        grid.setFixedCols(1);
        grid.setColumnFormat(0, {.align = ToTheRight});
        grid.setRowHeight(0, 0);
        grid.setRowData(0, {.isSummary = true});
    }
    const qsizetype wanted = std::max(choice.rowsOf(StatisticsGroup::Industry).size(),
                                      choice.rowsOf(StatisticsGroup::House).size());
    grid.setColCount(std::max(grid.colCount(), int(wanted) + (hasCompanies ? columns : firstField)));
    source.isStatistics = true;
    source.query = {};
    source.notFoundCodes.clear();
    source.statoutput.clear();
    return source;
}

void addGroups(GridDocument& page, StatisticsGroup group, const StatisticsChoice& choice, TRecordSet records,
               const GridScheme& scheme)
{
    if (records.RecordCount() == 0)
        return;
    const GridDocument::Batch batch(page);
    const QString name = nameOf(group).toUpper();
    const QList<StatisticsRow> rows = choice.rowsOf(group);
    QList<int> columns; // one for each row of the choice
    for (int column = firstField; columns.size() < rows.size(); ++column) {
        page.setColCount(std::max(page.colCount(), column + 1)); // the user may have taken some away
        if (page.colWidth(column) > 0)
            columns << column;
    }

    const int title = page.appendRow({"*+-/", "GROUP BY--" + name});
    page.merge(codeColumn, title, page.colCount() - 1, title);
    page.setFormat(codeColumn, title, {.bold = true, .background = scheme.fixed, .align = Qt::AlignLeft});
    const int heading = page.appendRow({name + "#", name + "_Code", name + "_Name"});
    page.setRowFormat(heading, {.bold = true, .background = scheme.fixed});
    for (int i = 0; i < rows.size(); ++i) {
        const int column = columns[i];
        page.setText(column, heading, nameOf(rows[i].function) + "-" + choice.fields[rows[i].field].text);
        page.setFormat(column, heading, {.colour = QColor(Qt::darkRed), .align = ToTheRight});
    }
    for (const int row : {title, heading})
        page.setRowData(row, {.key = name, .isSummary = true});

    for (; !records.Eof(); records.MoveNext()) {
        const int row = page.appendRow({QString::number(records.RowNo)});
        page.setRowData(row, {.key = name});
        for (int i = codeColumn; i < firstField; ++i)
            writeFound(page, i, row, records, i - 1, {});
        for (int i = 0; i < rows.size(); ++i) {
            const int column = columns[i];
            if (choice.fields[rows[i].field].allows(rows[i].function))
                writeFound(page, column, row, records, i + 2,
                           rows[i].function == StatisticsFunction::Count ? "0" : "0.0000");
            else
                page.setText(column, row, Missing);
            page.setAlign(column, row, ToTheRight);
        }
    }
}
