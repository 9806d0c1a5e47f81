#pragma once

#include "core/database/value.h"
#include "core/prices/prices.h"

#include <QStringList>

// What news can be about, and the entries of each that the user chooses from.
QStringList newsCatalogs();
QStringList newsEntries(const QString& catalog);

struct NewsChoice
{
    QString catalog; // its caption
    QString entry;   // as the user reads it
    bool operator==(const NewsChoice&) const = default;
};

// What to search the archive for.
struct NewsFilters
{
    QString period = {}; // "One Month", ...; with "Date Range" the days count
    DateRange days = {};
    QStringList words = {}; // in captions or texts, without regard to letter case
    bool allWords = true;
    QList<NewsChoice> choices = {}; // of one catalogue either will do, of different ones all must fit
    bool operator==(const NewsFilters&) const = default;
};

bool isSameSearch(const NewsFilters& one, const NewsFilters& other); // also when one ends with later news

struct NewsCondition
{
    QString sql; // on the tables N and, where there are words, T
    SqlValues values;
};
NewsCondition conditionOf(const NewsFilters& filters);

// The periods to choose from, with their days: some that end with the latest news, any days, each half-year
// that there is, and all.
struct NewsPeriod
{
    QString caption;
    DateRange days; // none: those that the user chooses
};
QList<NewsPeriod> newsPeriods();
QDate latestNewsDate();

extern const char* const AnyDays; // "Date Range"

// The filters as they are stored, under the names of their controls. What else a stored text holds is passed
// over; a period that ends with the latest news ends today's.
QString toXml(const NewsFilters& filters);
NewsFilters newsFiltersFrom(const QString& xml);
