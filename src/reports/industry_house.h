#pragma once

#include <QString>

class ReportWindow;

struct IndustryHouse
{
    QString industry;
    QString house;
};
IndustryHouse industryAndHouse(const QString& companyCode); // short names; empty where there is none

// Of the company that the window shows, for its print header: as the window has them, else read now.
IndustryHouse industryAndHouse(const ReportWindow& window);
// Gives them to the window. Other windows than those of companies have none.
void getIndHouse(ReportWindow& window);
