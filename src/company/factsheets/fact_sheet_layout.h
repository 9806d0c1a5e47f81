#pragma once

#include <QList>
#include <QString>

// A figure that fact sheets show, as their layout table describes it.
struct FactSheetColumn
{
    QString field; // of the score board, in capitals: "MKTCAP", "CMPR/BV"
    QString heading;
    QString over; // a caption above the heading, shared with neighbours that have the same
    QString currOpt;
    bool isSummed = false; // groups have it too
};

QList<FactSheetColumn> factSheetLayout();
