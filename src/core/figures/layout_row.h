#pragma once

#include <QHash>
#include <QList>
#include <QMetaType>
#include <QString>

class TFIBXConnection;
class TRecordSet;

// One row of a screen as its layout table describes it.
struct LayoutRow
{
    int rowNo = 0;
    QString field = {};   // column, formula or expression; empty: a heading
    QString caption = {}; // without its "+"; blanks before it mark a sub-row
    bool opens = false;
    bool bold = false;
    QString currOpt = {}; // how figures follow the currency
    QString colour = {};  // names of the user's colour scheme
    QString font = {};

    QString parentField = {}; // of a sub-item: the field of the row that it belongs to
    QString table = {};       // where the figures come from; empty: the screen's own table
    QString linkTable = {};   // joined to the screen's table by linkField
    QString linkField = {};
    QString linkShown = {};  // its column that the formula may use
    QString mark = {};       // "BCS1", "PLCS": what others are compared with
    bool inRatios = false;   // also shown in common-size, index and year-on-year views
    bool onlyInFull = false; // sub-item of the longest view
    bool isSegment = false;  // sub-item for one; layouts have the column with its name as caption

    QHash<QString, QString> others = {}; // further columns of its table, by their names in capitals
    QString other(const char* column) const { return others.value(QString::fromLatin1(column)); }

    bool isLinked() const { return !linkTable.isEmpty() && !linkField.isEmpty(); }
    bool isSubItem() const { return !parentField.isEmpty(); }
    bool isSeparator() const { return colour.contains("SEPERATORCOLOR", Qt::CaseInsensitive); }
    bool operator==(const LayoutRow&) const = default;
};
Q_DECLARE_METATYPE(LayoutRow)

// Which rows of a layout table a screen shows. What is empty, and a column that the table lacks, choose
// nothing.
struct LayoutChoice
{
    QString displayType = {}; // TYPE: "GEN", "BANK"; others that have no rows take those of "GEN"
    QString statement = {};   // BOP or MAINTYPE: "B", "P"
    QString shown = "T";      // DISPLAY_DETAILED
};

QList<LayoutRow> readLayout(TFIBXConnection& database, const QString& table, const LayoutChoice& choice);
// All rows of a result that has the columns of a layout table.
QList<LayoutRow> layoutRows(TRecordSet rows);
