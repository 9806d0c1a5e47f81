#pragma once

#include "core/figures/number.h"

#include <QList>
#include <QString>

class TFIBXConnection;

// A company of an industry, with what its latest accounts and its share are compared by.
struct Peer
{
    int company = 0;
    QString name;
    bool isListed = false;
    double years = 0; // from the earlier accounts to the latest, usually three; 0: it has none so old
    Number sales, salesBefore;
    Number eps, epsBefore; // adjusted for splits and bonuses
    Number borrowed;       // less cash
    Number profit;         // before interest, depreciation and tax
    Number returnOnNetWorth;
    Number debtEquity;
    Number price;
    Number bookValue;
    Number priceEarnings;
    Number marketValue;
};

// All of the company's industry, itself among them; the largest sales first.
QList<Peer> readPeers(TFIBXConnection& database, int company);
