#pragma once

#include "model/calendar.h"
#include "model/industries.h"
#include "model/names.h"

#include <cstdint>
#include <string>
#include <vector>

// A split or a bonus: from its day on, a holder of one share has `ratio` shares.
struct CapitalChange
{
    enum class Kind { Split, Bonus };
    Kind kind;
    Date day;
    double ratio;
    double oldFaceValue;
    double newFaceValue;
    std::string text; // '1:1', '10:2'
};

struct House
{
    std::string code;
    std::string name;
    int group;
    std::string groupName;
    int subgroup;
    std::string subgroupName;
};

struct Company
{
    int code = 0;
    std::string name;
    std::string longName;
    std::string shortName;
    std::string formerName;
    const Industry* industry = nullptr;
    const House* house = nullptr;
    const Place* place = nullptr;
    bool namesHouse = true; // false: the database has none for it
    int founded = 1980;
    int parent = 0;

    bool onBse = true;
    bool onNse = true;
    std::string scripCode;
    std::string symbol;
    std::string shareGroup = "B";
    bool inSensex = false;

    int yearEnd = 3;       // month
    double sales = 500;    // crores in the latest year
    double faceValue = 10; // at the first of the years
    double growth = 0;     // added to the industry's
    double margin = 0;     // added to the industry's
    double debt = -1;      // part of the sales that it is used to owe; below 0 as it falls out
    bool consolidated = false;
    bool groupResults = true; // else its consolidated accounts come once a year alone

    bool prices = true;
    Date listed{};   // no prices before
    Date delisted{}; // no prices from then on; the first day of 1970 when still listed
    Date quiet{};    // a trading day on which nobody bought or sold
    std::vector<CapitalChange> changes;

    std::vector<Period> missingYears;
    std::vector<Period> missingQuarters;
    std::vector<Period> lossYears; // whatever the company earns in others
    Period longYear = 0;           // this year had fifteen months
    Period shortYear = 0;          // this one nine: since then the books close in December
    Period firstYear = 0;          // of which it has accounts; 0: older than the database
    Period lastYear = 0;           // of which it has published accounts; 0: still does
    bool cashFlowIsLate = false;   // that of the latest year isn't published yet
    bool leavesBlanks = false;     // rare items that it doesn't have are empty in its accounts, not 0

    bool listedCompany() const { return onBse || onNse; }
};

// Per cent of the shares that those who control the company hold.
double promoterPart(const Company& company);

// A number of personName().
int chairmanOf(const Company& company);
std::string auditorOf(const Company& company);
Date generalMeetingOf(const Company& company, Period year);

// What each product of the industry brings of the company's sales; the rest are small things.
std::vector<double> productParts(const Company& company);

struct Span
{
    int years;
    Date firstPrice;
    Date lastPrice;
    Period lastYear; // of companies that report to March
    Period lastQuarter;
};

// The companies with fixed codes come first, then as many others as asked for; each is the same in a small
// and in a large database.
class Companies
{
public:
    Companies(int count, std::uint64_t seed, const Span& span);

    const std::vector<Company>& all() const { return companies; }
    const std::vector<House>& houses() const { return houseList; }

    // As if all had always had the face value of today; nothing else about them changes.
    void leaveOutSplits();

private:
    void addSpecial(const Span& span);
    Company ordinary(int number, std::uint64_t seed, const Span& span) const;

    std::vector<House> houseList;
    std::vector<Company> companies;
};
