#pragma once

#include "screener/model/fields/field_trees.h"

class ScreenerCatalogue;

// A formula as its author writes it: "[AG_FINANCE].[Net Sales] / [AG_FINANCE1].[Net Sales]". Each term names
// a table's alias, a number behind it when the same field stands there once more, and the caption of the
// field; or the kind and the name of another formula: "[USER FORMULA].[Growth]".
struct ScreenerFormula
{
    QString text;
    QList<TFldNodeInfo> terms; // the fields and formulas that the text names
    bool aggregate = false;
    bool isMoney = false; // follows currency and unit
    int growthYears = 0;  // more than 0: the compound annual growth of what is written, over so many years
};

// The same for statements, as formulas are stored. Lists have one entry for each table, in the same order.
struct FormulaDefinition
{
    QString expression; // "[TAG].[STO-EXD] / [AG_FINANCE1].[STO-EXD]"
    QString text;
    QString tables;    // "AG,AG"
    QString databases; // "QJDATANEW,QJDATANEW"
    QString aliases;   // "TAG,AG_FINANCE1,"
    QString periods;   // ".YRC,AG_FINANCE1.YRC,"
    QString selects;   // what takes the place of tables, "|" behind each; a number: the one that begins there
};
// Throws std::runtime_error when the text names something that is none of the terms.
FormulaDefinition definitionOf(const ScreenerFormula& formula, const ScreenerCatalogue& catalogue);

QString formulaNameProblem(const QString& name); // words for the user; empty: the name can be used

// A term as it is stored, thirteen texts with "|" behind each.
QString termText(const TFldNodeInfo& term);
TFldNodeInfo termFrom(const QString& text);
