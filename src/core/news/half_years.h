#pragma once

#include "core/database/value.h"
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
// The latest with news: the tables of the next ones may be there before their first news.
NewsHalfYear latestHalfYear();

// The latest day with news of some types, "13, 14" or a SELECT of them, in the first of the tables that has
// any; else an invalid one.
QDate latestNews(const QStringList& tables, const QString& types, const SqlValues& values = {});
