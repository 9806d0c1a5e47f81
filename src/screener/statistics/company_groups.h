#pragma once

#include "screener/statistics/statistics_choice.h"

#include <QHash>

class TFIBXConnection;

// The houses or industries that companies belong to.
struct CompanyGroups
{
    struct Group
    {
        QString code; // both are empty for companies that belong to none
        QString name;
    };
    QList<Group> groups;         // by name
    QHash<QString, int> members; // by the company's code: where its group stands
};
CompanyGroups companyGroups(TFIBXConnection& database, StatisticsGroup group);
