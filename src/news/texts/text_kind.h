#pragma once

#include "core/database/value.h"
#include "reports/screen_result.h"

class Desk;
struct ScreenRequest;

// What a node of the tree shows: the texts of one table, chosen by their captions.
struct TextKind
{
    const char* node;
    const char* table;
    const char* key;     // column: the year, the period or the number of a text
    const char* date;    // column; none: a report of each year
    const char* caption; // column; of yearly reports the words before the year
    const char* text;    // column
    bool isHtml;         // else laid out with blanks and line ends

    bool isYearly() const { return !*date; }
};

// A kind that the table of kinds lacks has no texts, and null here.
const TextKind* textKind(const QString& node);

// Those of them that a screen shows.
struct TextsAsked
{
    QString condition; // on the table
    SqlValues values;  // by name
    bool newestFirst = true;
    int count = 0; // 0: all
};
ScreenResult openTexts(const TextKind& kind, const TextsAsked& asked, const ScreenRequest& request,
                       Desk& desk);
