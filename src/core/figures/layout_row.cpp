#include "core/figures/layout_row.h"

#include "core/database/record_set.h"

QList<LayoutRow> layoutRows(TRecordSet rows)
{
    const auto column = [&rows](const char* name) {
        return rows.HasField(name) ? rows.FieldIndex(name) : -1;
    };
    const bool isSubItem = rows.HasField("SUBDIVISION");
    const int rowNo = column("ROWNO");
    const int field = column(isSubItem ? "SUBDIVISION" : "FIELDNAME");
    const int parentField = isSubItem ? column("FIELDNAME") : -1;
    const int caption = column("DISPLAYNAME");
    const int bold = column("BOLD");
    const int currOpt = column("CURROPT");
    const int colour = column("COLORFIELD");
    const int font = column("FONTFIELD");
    const int table = column("FIELDFROM");
    const int linkTable = column("LNKTABLE");
    const int linkField = column("LNKFLD");
    const int linkShown = column("DISPLNKFLD");
    const int mark = column("COMMONSIZE");
    const int inRatios = column("CSIZE_DISPLAY");
    const int detail = column("DETAIL");
    const auto text = [&rows](int column) {
        return column < 0 ? QString() : rows.FieldAsString(column).trimmed();
    };

    QList<LayoutRow> layout;
    for (; !rows.Eof(); rows.MoveNext()) {
        LayoutRow row;
        row.rowNo = rowNo < 0 ? rows.RowNo : rows.FieldAsInteger(rowNo);
        row.field = text(field);
        row.caption = text(caption);
        row.opens = row.caption.contains('+') && !row.field.isEmpty();
        row.caption = row.caption.remove('+').trimmed();
        row.bold = text(bold) == "T";
        row.currOpt = text(currOpt);
        row.colour = text(colour);
        row.font = text(font);
        row.parentField = text(parentField);
        row.table = text(table).toUpper();
        row.linkTable = text(linkTable);
        row.linkField = text(linkField);
        row.linkShown = text(linkShown);
        row.mark = text(mark);
        row.inRatios = text(inRatios) == "T";
        row.onlyInFull = text(detail) == "T";
        layout << row;
    }
    return layout;
}
