#pragma once

#include "core/database/record_set.h"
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
// Those of the latest date for lists: "DATE", NAME, NOOFSHARES, PERSTAKE.
TRecordSet holderRecords(TFIBXConnection& database, int company);
