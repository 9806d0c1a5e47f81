#include "finance/layout_row.h"

#include "core/database/record_set.h"

QList<LayoutRow> layoutRows(TRecordSet rows)
{
    const auto text = [&rows](const char* column) {
        return rows.HasField(column) ? rows.FieldByNameAsString(column).trimmed() : QString();
    };
    const bool isSubItem = rows.HasField("SUBDIVISION");

    QList<LayoutRow> layout;
    for (; !rows.Eof(); rows.MoveNext()) {
        LayoutRow row;
        row.rowNo = rows.HasField("ROWNO") ? rows.FieldByNameAsInteger("ROWNO") : rows.RowNo;
        row.field = text(isSubItem ? "SUBDIVISION" : "FIELDNAME");
        row.caption = text("DISPLAYNAME");
        row.opens = row.caption.contains('+') && !row.field.isEmpty();
        row.caption = row.caption.remove('+').trimmed();
        row.bold = text("BOLD") == "T";
        row.currOpt = text("CURROPT");
        row.colour = text("COLORFIELD");
        row.font = text("FONTFIELD");
        if (isSubItem)
            row.parentField = text("FIELDNAME");
        row.table = text("FIELDFROM").toUpper();
        row.linkTable = text("LNKTABLE");
        row.linkField = text("LNKFLD");
        row.linkShown = text("DISPLNKFLD");
        row.mark = text("COMMONSIZE");
        row.inRatios = text("CSIZE_DISPLAY") == "T";
        row.onlyInFull = text("DETAIL") == "T";
        layout << row;
    }
    return layout;
}
