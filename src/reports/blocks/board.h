#pragma once

#include "core/database/record_set.h"

#include <QList>

class TFIBXConnection;

struct Director
{
    QString name;
    QString designation;
};

// The latest board of a company, in the order in which it is stored: the chairman first.
struct Board
{
    int year = 0; // 0: none is known
    QList<Director> directors;
};

Board readBoard(TFIBXConnection& database, int company);
// The same for lists: "YEAR", DIR_NAME, DIR_DESG.
TRecordSet boardRecords(TFIBXConnection& database, int company);
