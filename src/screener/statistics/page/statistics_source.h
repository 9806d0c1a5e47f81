#pragma once

#include "screener/model/saved/screener_sheet.h"
#include "screener/statistics/statistics_choice.h"

#include <QDate>
#include <QHash>

// An output as statistics are made from it: the companies' codes in the first column, their names in the
// second, and no rows in which the user has let it sum up.
constexpr int codeColumn = 1;
constexpr int nameColumn = 2;
constexpr int firstField = 3;

inline const QString Missing = "-";

ScreenerSheet statisticsSource(ScreenerSheet output);

QList<StatisticsField> statisticsFields(const GridDocument& source);
int dateColumn(const GridDocument& source); // -1: none
// Whether there are enough daily prices of a company to sum them up by week or month.
bool hasPeriods(const ScreenerSheet& source);
bool isMissing(const QString& figure);

// Reads the dates of an output, where many rows have the same one. Invalid: it is none.
class OutputDates
{
public:
    QDate read(const QString& text);

private:
    QHash<QString, QDate> m_known;
};
