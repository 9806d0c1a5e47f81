#pragma once

#include "screener/model/screener_definition.h"
#include "screener/model/statement/screener_returns.h"

class ScreenerCatalogue;

enum class ScreenerOutput {
    NewSheet = 1,
    ActiveSheet,
    ExcelFile,
    StandAlone,
    Consolidated,  // figures of consolidated accounts where there are any
    CriteriaValues // what one column holds: its values, or the smallest and largest number
};

// A screen as one SELECT, with what is needed to show its result. For groups it is run once for each:
// AGGMASTER stands for the companies and 000 for the name of the group.
struct ScreenerQuery
{
    struct Field
    {
        int column = -1; // of the screen; -1: the company or group itself
        QString name;    // in the result: "3"; empty: not from the statement
        QString heading; // "Net Sales[Latest]"
        QString type;    // "N", "C", "D", "M"
    };

    QString sql; // as people read and change it; empty: the screen has no columns
    QList<Field> fields;
    QList<TStockReturn> returns;
    QList<TBeta> betas;
};

// companyTable holds the companies of a domain that is neither all nor the listed ones. With currentRate
// figures are converted at the latest rate, else at those of their periods. valuesOf: the column of
// CriteriaValues.
struct ScreenerSqlOptions
{
    QString companyTable = {};
    ScreenerOutput output = ScreenerOutput::NewSheet;
    bool currentRate = false;
    int valuesOf = -1;
    bool isForLater = false; // see PeriodRates
};
ScreenerQuery GenerateScreenerSql(const ScreenerDefinition& screen, const ScreenerCatalogue& catalogue,
                                  const ScreenerSqlOptions& options);
