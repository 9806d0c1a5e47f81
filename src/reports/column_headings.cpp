#include "reports/column_headings.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/grid/grid_document.h"
#include "reports/screen_request.h"

QList<ColumnHeading> columnHeadings(const ScreenRequest& request, const QString& displayType)
{
    QString sql = "SELECT DISPLAYNAME, CURROPT FROM GENDISPFMT WHERE DISPLAY_DETAILED = 'T' "
                  "AND MAINMODULE = ? AND MODULE = ? AND SUBMODULE = ?";
    SqlValues values{request.module.toUpper(), request.hParent.toUpper(), request.hChild.toUpper()};
    if (!displayType.isEmpty()) {
        sql += " AND DISPTYPE = ?";
        values.add(displayType.toUpper());
    }
    QList<ColumnHeading> headings;
    for (TRecordSet row = g_Connection->select(sql + " ORDER BY ROWCOLNO", values); !row.Eof();
         row.MoveNext())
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
