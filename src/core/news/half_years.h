#pragma once

#include "core/prices/prices.h"

#include <QList>
#include <QString>

// The archive of news keeps each half-year in two tables of its own: captions and texts.
struct NewsHalfYear
{
    QString caption; // "July - December 2026"
    DateRange days;
    QString captions; // names of the tables, as SQL has them
    QString texts;
};
QList<NewsHalfYear> newsArchive(); // the latest first; without those whose tables are missing
