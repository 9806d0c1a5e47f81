#pragma once

#include <QList>
#include <QString>

class TFIBXConnection;

// What a screen can be made of: a tree of tables, and for each table the fields that it offers. Both as
// lists, in which parents come before their children.

struct TTlbNodeInfo
{
    QString MDBName;
    QString TableName; // with the rows of its fields; behind a comma, that of their details
    QString DisplayTlbName;
    QString Parent_Id;
    QString Bop;
    QString Type;
    QString PopupEnableItem;
};

struct TableNode
{
    QString caption;
    int parent = -1;
    TTlbNodeInfo info;
};

// Mode: "AGG" for groups of companies, "FORMULA" for the tables that formulas may use, any other text for
// all.
QList<TableNode> BuildScreenerTrees(TFIBXConnection& database, const QString& mode, bool aggregate,
                                    const QString& user);
QString pathOf(const QList<TableNode>& tree, int node); // "FINANCE - BALANCE SHEET"

struct TFldNodeInfo
{
    QString Path;
    QString MdbName;
    QString FieldFrom; // tables, joined by ","
    QString FieldName; // an expression over their columns
    QString FieldType;
    QString LnkMdb;
    QString LnkTable;
    QString LnkFld;
    QString DisplayName; // its caption
    QString DispFieldFrom;
    QString DisplayTlbName; // of a formula: its aliases
    QString DispLnkMdb;
    QString DispLnkTable;
    QString DispLnkFld;
    QString DisplayFormDef;
    int Color = 0;
    QString TblYrc;
    QString CurrOpt;
    QString PopupEnableItem;
    QString SOrder = "NA";
    QString LinkSelect;
    QString User; // who had it put into a saved formula

    int parent = -1; // the field that it details

    bool isFormula() const { return Path.contains("FORMULA", Qt::CaseInsensitive); }
};

// The fields of a table or the formulas of a folder. A formula has no use for texts: it asks without "C".
QList<TFldNodeInfo> fieldsOf(TFIBXConnection& database, const QList<TableNode>& tree, int node,
                             bool aggregate, const QString& user, const QString& withoutType = {});
