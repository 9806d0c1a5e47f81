#include "screener/model/saved/sheet_details.h"

#include "screener/model/saved/screener_sheet.h"

#include <QJsonArray>
#include <QJsonDocument>

namespace {

// { "#c27603": [4, 9] }: the rows of a column by their colour.
QJsonObject coloursIn(const GridDocument& grid, int column)
{
    QMap<QString, QJsonArray> rows;
    for (int row = 0; row < grid.rowCount(); ++row) {
        if (const auto colour = grid.format(column, row).colour; colour && colour->isValid())
            rows[colour->name()] << row;
    }
    QJsonObject colours;
    for (auto colour = rows.cbegin(); colour != rows.cend(); ++colour)
        colours.insert(colour.key(), colour.value());
    return colours;
}

} // namespace

QString sheetDetails(const ScreenerSheet& sheet)
{
    const GridDocument& grid = sheet.grid;
    QJsonArray hidden;
    QJsonObject colours;
    for (int column = 0; column < grid.colCount(); ++column) {
        if (!grid.isColShown(column))
            hidden << column;
        if (const QJsonObject own = coloursIn(grid, column); !own.isEmpty())
            colours.insert(QString::number(column), own);
    }
    QJsonArray rows, hiddenRows;
    for (int row = 0; row < grid.rowCount(); ++row) {
        if (!grid.isRowShown(row))
            hiddenRows << row;
        if (const RowData data = grid.rowData(row); data.isSummary || !data.key.isEmpty())
            rows << QJsonArray{row, data.key, data.isSummary};
    }
    QJsonObject details;
    const auto add = [&details](const char* name, const QJsonValue& value, bool isThere) {
        if (isThere)
            details.insert(name, value);
    };
    add("query", detailsOf(sheet.query), !sheet.query.sql.isEmpty());
    add("further", sheet.furtherQuery, sheet.furtherQuery == sheet.screen.aggregate);
    add("statistics", true, sheet.isStatistics);
    add("transposed", true, sheet.transposed);
    add("partial", true, sheet.isPartial);
    add("day", sheet.day.toString(Qt::ISODate), sheet.day.isValid());
    add("headings", grid.fixedRows(), grid.fixedRows() > 1);
    add("hidden", hidden, !hidden.isEmpty());
    add("hiddenRows", hiddenRows, !hiddenRows.isEmpty());
    add("rows", rows, !rows.isEmpty());
    add("colours", colours, !colours.isEmpty());
    return details.isEmpty() ? QString()
                             : QString::fromUtf8(QJsonDocument(details).toJson(QJsonDocument::Compact));
}

void readSheetDetails(const QString& text, ScreenerSheet& sheet)
{
    const QJsonObject details = QJsonDocument::fromJson(text.toUtf8()).object();
    if (details.isEmpty())
        return;
    sheet.query = readQuery(details["query"].toObject());
    sheet.furtherQuery = details["further"].toBool(sheet.furtherQuery);
    sheet.isStatistics = details["statistics"].toBool();
    sheet.transposed = details["transposed"].toBool();
    sheet.isPartial = details["partial"].toBool();
    sheet.day = QDate::fromString(details["day"].toString(), Qt::ISODate);

    GridDocument& grid = sheet.grid;
    if (grid.rowCount() == 0)
        return;
    const auto isIn = [&grid](int column, int row) {
        return column >= 0 && column < grid.colCount() && row >= 0 && row < grid.rowCount();
    };
    grid.setFixedRows(std::clamp(details["headings"].toInt(1), 1, grid.rowCount()));
    for (const QJsonValue& column : details["hidden"].toArray()) {
        if (isIn(column.toInt(), 0))
            grid.setColVisible(column.toInt(), false);
    }
    for (const QJsonValue& row : details["hiddenRows"].toArray()) {
        if (isIn(0, row.toInt()))
            grid.setRowHeight(row.toInt(), 0);
    }
    for (const QJsonValue& own : details["rows"].toArray()) {
        const int row = own[0].toInt();
        if (!isIn(0, row))
            continue;
        grid.setRowData(row, {.key = own[1].toString(), .isSummary = own[2].toBool()});
        if (own[2].toBool())
            grid.setRowFormat(row, {.bold = true});
    }
    const QJsonObject colours = details["colours"].toObject();
    for (auto column = colours.begin(); column != colours.end(); ++column) {
        const QJsonObject rows = column.value().toObject();
        for (auto colour = rows.begin(); colour != rows.end(); ++colour) {
            for (const QJsonValue& row : colour.value().toArray()) {
                if (isIn(column.key().toInt(), row.toInt()))
                    grid.setColour(column.key().toInt(), row.toInt(), QColor(colour.key()));
            }
        }
    }
}

QJsonObject detailsOf(const SheetQuery& query)
{
    QJsonArray fields;
    for (const ScreenerQuery::Field& field : query.fields)
        fields << QJsonArray{field.column, field.name, field.heading, field.type};
    return {{"sql", query.sql}, {"fields", fields}, {"consolidated", query.isConsolidated}};
}

SheetQuery readQuery(const QJsonObject& details)
{
    SheetQuery query{details["sql"].toString(), {}, details["consolidated"].toBool()};
    for (const QJsonValue& field : details["fields"].toArray())
        query.fields << ScreenerQuery::Field{field[0].toInt(), field[1].toString(), field[2].toString(),
                                             field[3].toString()};
    return query;
}
