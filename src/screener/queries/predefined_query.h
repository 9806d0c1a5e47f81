#pragma once

#include "platform/grid/grid_document.h"

// A screen that the database brings ready-made.
struct PredefinedQuery
{
    QString name;
    QString description;
    QString source;         // the table, view or procedure that it shows
    QStringList conditions; // columns that the user compares with a number; none: all rows are shown
};

struct QueryCondition
{
    QString column; // one of the query's
    QString comparison;
    double number;
};
inline const QStringList Comparisons = {">=", "<="};

QList<PredefinedQuery> predefinedQueries(const QString& queryClass);
QString whyNotShown(const PredefinedQuery& query); // when the database lacks its source; empty: it is there
// A column for each field.
GridDocument resultOf(const PredefinedQuery& query, const std::optional<QueryCondition>& condition);
