#include "reports/column_headings.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/grid/grid_document.h"
#include "reports/screen_request.h"

QList<ColumnHeading> columnHeadings(const ScreenRequest& request, const QString& layout)
{
    QString sql = "SELECT DISPLAYNAME, CURROPT, DISPLAYORDER FROM GENDISPFMT WHERE DISPLAY_DETAILED = 'T' "
                  "AND MAINMODULE = ? AND MODULE = ? AND SUBMODULE = ?";
    SqlValues values{request.module.toUpper(), request.hParent.toUpper(), request.hChild.toUpper()};
    if (!layout.isEmpty()) {
        sql += " AND (DISPTYPE = ? OR SCREENERNODE = ?)";
        values.add(layout);
        values.add(layout);
    }
    TRecordSet row = g_Connection->select(sql + " ORDER BY ROWCOLNO", values);
    QList<ColumnHeading> headings;
    if (!row.Eof() && row.FieldAsString(2).trimmed().compare("C", Qt::CaseInsensitive) != 0)
        headings << ColumnHeading{};
    for (; !row.Eof(); row.MoveNext())
        headings << ColumnHeading{row.FieldAsString(0).trimmed(), row.FieldAsString(1).trimmed().toUpper()};
    return headings;
}

void writeHeadings(GridDocument& grid, const QList<ColumnHeading>& headings)
{
    for (int column = 0; column < headings.size(); ++column) {
        grid.setText(column, 0, headings.at(column).text);
        grid.setFormat(column, 0, {.bold = true, .align = Qt::AlignHCenter});
        ColumnData data = grid.colData(column);
        data.currOpt = headings.at(column).currOpt;
        grid.setColData(column, data);
    }
}
