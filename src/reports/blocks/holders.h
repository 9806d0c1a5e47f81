#pragma once

#include "core/figures/number.h"

#include <QDate>
#include <QList>
#include <QString>

class TFIBXConnection;

// Who holds more than one per cent of a company.
struct Holder
{
    struct Holding
    {
        Number shares;
        Number stake; // per cent
    };

    QString name;
    QList<Holding> holdings; // one for each date, missing where it had no more than that
};

struct Holders
{
    QList<QDate> dates; // newest first
    QList<Holder> all;  // the largest first
};

Holders readHolders(TFIBXConnection& database, int company, int latestDates = 1);
