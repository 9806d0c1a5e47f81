#pragma once

#include "core/figures/number.h"

#include <QDate>
#include <QList>

#include <map>

class TFIBXConnection;

// Futures and options on a company or an index.
struct ContractDay
{
    struct Strike
    {
        Number calls; // contracts traded
        Number puts;
    };

    QDate date;
    Number futureClose = {}; // of the future that expires next
    Number futureOpen = {};
    double futuresOpen = 0; // open interest of all that are alike
    double callsOpen = 0;
    double putsOpen = 0;
    std::map<double, Strike> strikes = {};

    double optionsOpen() const { return callsOpen + putsOpen; }
    Number callsToPuts() const { return callsOpen == 0 ? Number() : Number(callsOpen) / putsOpen; }
};

// The latest trading days, newest first.
QList<ContractDay> readContracts(TFIBXConnection& database, int company, int days);
