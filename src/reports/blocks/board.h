#pragma once

#include <QList>
#include <QString>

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
