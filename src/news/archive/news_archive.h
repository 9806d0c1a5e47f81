#pragma once

#include "core/news/half_years.h"

#include <QStringList>

#include <optional>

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
