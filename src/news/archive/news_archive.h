#pragma once

#include "core/prices/prices.h"

#include <QStringList>

#include <optional>

// The archive keeps each half-year in two tables of its own: captions and texts.
struct NewsHalfYear
{
    QString caption; // "July - December 2026"
    DateRange days;
    QString captions; // names of the tables, as SQL has them
    QString texts;
};
QList<NewsHalfYear> newsArchive(); // the latest first; without those whose tables are missing

struct NewsItem
{
    int number = 0; // unique within its half-year
    QDate date;
    QString publication;
    QString caption;
    bool operator==(const NewsItem&) const = default;
};

// An item with its text as a page, these words marked. Nothing: it is gone.
std::optional<QString> newsPage(const NewsItem& item, const QStringList& words);

// For the report of what people read.
void countNewsRead(const QString& publication);
