#pragma once

#include "core/database/value.h"
#include "core/prices/prices.h"
#include "sector/views/display_format.h"
#include "sector/views/sector_view.h"

#include <QList>

class SelectStatement;

// The stretches of time whose records a view shows: those that were chosen, else the latest of all that there
// are. A comparison has one for each of its periods; a view without periods has none.
QList<DateRange> shownTimes(const SectorView& view, const DisplayFormat& format, const DateRange& all);

// Limits a statement to the records of these times, by their dates where they have some.
void limitTo(SelectStatement& select, const TimeColumn& time, const QList<DateRange>& times);

// Adds what tells a record's time, and gives its name in the result. Of a week that is its last record.
QString addTime(SelectStatement& select, const TimeColumn& time, Step step, bool isGrouped);
// The period that a time, as read from the result, belongs to: a day, or the first one of its month.
QDate periodOf(const Value& time);
