#pragma once

#include <QString>

class ReportWindow;

struct IndustryHouse
{
    QString industry;
    QString house;
};
IndustryHouse industryAndHouse(const QString& companyCode); // short names; empty where there is none

// Industry and house of the company that the window shows, for its print header. Other windows have none.
void getIndHouse(ReportWindow& window);
