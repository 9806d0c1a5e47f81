#pragma once

#include <QList>
#include <QMetaType>
#include <QString>

class TRecordSet;

// One row of a screen as its layout table describes it.
struct LayoutRow
{
    int rowNo = 0;
    QString field;   // column or formula; empty: a heading
    QString caption; // without its "+"
    bool opens = false;
    bool bold = false;
    QString currOpt; // how figures follow the currency
    QString colour;  // names of the user's colour scheme
    QString font;

    QString parentField; // of a sub-item: the field of the row that it belongs to
    QString table;       // where the figures come from; empty: the screen's own table
    QString linkTable;   // joined to the screen's table by linkField
    QString linkField;
    QString linkShown;       // its column that the formula may use
    QString mark;            // "BCS1", "PLCS": what others are compared with
    bool inRatios = false;   // also shown in common-size, index and year-on-year views
    bool onlyInFull = false; // sub-item of the longest view

    bool isSeparator() const { return colour.contains("SEPERATORCOLOR", Qt::CaseInsensitive); }
    bool operator==(const LayoutRow&) const = default;
};
Q_DECLARE_METATYPE(LayoutRow)

// All rows of a result "SELECT * FROM <layout table> ... ORDER BY ROWNO". Columns that a table lacks stay
// empty.
QList<LayoutRow> layoutRows(TRecordSet rows);
