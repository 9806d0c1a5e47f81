#pragma once

#include "platform/grid/grid_format.h"

#include <QDate>
#include <QList>
#include <QString>

#include <optional>

struct SectorView;
struct SubModule;

// A text that tells a record's period: ["'Until ' ||"] FORMATDATETIME(column,'mmm yyyy'), or the column
// itself.
struct PeriodText
{
    QString before = {};
    QString pattern = {}; // as formatDate takes it
    QString behind = {};

    QString of(const QDate& period) const;
};

QString datePattern(const QString& pattern); // from "mmm yyyy" in any letter case to what formatDate takes

// One heading, field of the records, or both, as a row of the layout tables has it.
struct FormatField
{
    int row = 0;
    int column = 0;
    int columns = 1;     // that it covers; of a block of periods: its width
    int repeatAfter = 0; // columns; 0: it stands there once
    QString heading = {};
    CellFormat format = {};

    QString expression = {}; // SQL; empty: a heading alone
    std::optional<PeriodText> period = {};
    bool isAggregate = false;
    bool isFigure = false; // of one period; other fields are the same in all
    int yearsBack = 0;     // in a comparison: which period
    bool isKey = false;    // a new row begins with each of its values
    bool runsDown = false; // with its periods; else they stand side by side
    int order = -1;        // 1 ascending, 0 descending, -1 none

    QString nextLevel = {}; // a column whose value rows below this one ask for
    int indent = 0;
    QColor colour = {};
};

// "A.X = B.Y"; without a second part the first is what was chosen.
struct FormatLink
{
    QString table;
    QString column;
    QString withTable;
    QString withColumn;
};

// What a view looks like and where its parts come from.
struct DisplayFormat
{
    QList<FormatField> fields;
    QList<FormatLink> links;
    QStringList tables;
    QStringList conditions;
    QString order;              // of the rows, before that of the fields
    QHash<int, QString> hidden; // columns, with their headings: the codes that a row is chosen by
    QList<int> hiddenRows;
    int firstRow = 0; // of the records; headings stand above
    int columns = 0;
    std::optional<FormatField> block; // where periods stand side by side in several columns each
    std::optional<QPoint> sorted;     // the cell with the sign for it
    int opens = -1;                   // column with "+", where rows open into the next level
    int next = 0;                     // sub-module of the next level; 0: none

    bool isEmpty() const { return fields.isEmpty(); }
};
DisplayFormat readDisplayFormat(const SectorView& view);

// The column that tells the time of a sub-module's records, with its table.
struct TimeColumn
{
    QString name;
    bool isDate = false; // else it holds months as YYYYMM
};
TimeColumn timeColumn(const SubModule& sub);
std::optional<PeriodText> periodText(const QString& expression, const TimeColumn& time);
