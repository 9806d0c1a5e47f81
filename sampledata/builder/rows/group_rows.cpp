/*
 * Adds up the accounts and market values of companies by industry, house and sector, and turns the
 * sums into ratios and changes once the last company is in. GroupRows::add() takes one company at
 * a time and mostly gathers; only the BDLYMCAP row, which needs no other company, is inserted at
 * once. GroupRows::write() reads the gathered maps, so it has to run once, after the last add().
 * Sector figures take in only companies whose quotes reach the last market day, while industries
 * and houses count the others too. writePeerSets() shares no state with this and works from the
 * list of companies alone.
 */
#include "rows/group_rows.h"

#include <algorithm>

namespace {

// Sectors in the order of their first industry, counted from 1.
int sectorCode(const std::string& name)
{
    std::vector<std::string> names;
    for (const Industry& industry : industries())
        if (std::find(names.begin(), names.end(), industry.sector) == names.end())
            names.push_back(industry.sector);
    // The position depends on industries() alone, not on which companies were added, so add() and
    // write() agree on it. A name that no industry has would get one more than the last code.
    return int(std::find(names.begin(), names.end(), name) - names.begin()) + 1;
}

// Ages in days; the positions match Sector::values and the argument of both change() lambdas, so
// change(1) is the week and change(4) the year.
constexpr std::array ages = {0, 7, 30, 91, 365};

} // namespace

void GroupRows::add(const Subject& subject)
{
    const Company& company = subject.company;
    const std::vector<Quote>& quotes = subject.prices.main();
    // True when there is a quote for each market day from the first one up to the last. A company
    // whose quotes stop earlier has no value today and stays out of the sector figures.
    const bool hasValue =
        !quotes.empty() && subject.market.days.size() - subject.prices.first == quotes.size();
    const auto addTo = [](Figures& sum, const Accounts& year) {
        ++sum["COMPANIES"];
        for (const char* item : {"SHARECAP", "RES", "SLOAN", "TOTOLOAN", "TOTCASSET", "TOTCLIAB", "INVTOTAL",
                                 "SDB", "STO", "EXD", "GP", "INT", "DEPN", "NP"})
            sum[item] += year.figures.get(item);
    };
    // Industry and house codes are keys of the same map, so a code shared by both would mix their
    // sums.
    std::vector<std::string> groups = {company.industry->code};
    if (company.namesHouse)
        groups.push_back(company.house->code);
    for (const Accounts& year : subject.books.own.years) {
        // The later of two accounts stands for their year.
        const auto isLatest = [&](Period period) { return period / 100 == year.period / 100; };
        // Dividing by 100 leaves the year of a period. The summary has its latest year first, so
        // with accounts for 200203 and 200212 the search finds 200212, and the check below drops
        // 200203.
        const auto latest =
            std::find_if(subject.summary.years.begin(), subject.summary.years.end(), isLatest);
        if (latest == subject.summary.years.end() || *latest != year.period)
            continue;
        std::vector<std::string> years = {std::to_string(year.period / 100)};
        // Under 9999 a group sums the newest accounts of each company, even when these belong to
        // different years.
        if (year.period == subject.summary.years.front())
            years.push_back("9999"); // the latest figures of each
        for (const std::string& name : years)
            for (const std::string& group : groups)
                addTo(ratios[{group, name}], year);
        if (!hasValue)
            continue;
        const std::string sector = std::to_string(sectorCode(company.industry->sector));
        // The sector table has a period where the other has a year: 2003 becomes 200303, whatever
        // month the accounts end in. 9999 stays as it is.
        for (const std::string& name : years)
            addTo(sectorRatios[{sector, name == "9999" ? name : name + "03"}], year);
    }

    if (!hasValue)
        return;
    Sector& sector = sectors[company.industry->sector];
    ++sector.companies;
    std::array<double, 5> values{};
    for (std::size_t i = 0; i < ages.size(); ++i) {
        const Quote* const quote =
            subject.prices.at(subject.market, subject.span.lastPrice - std::chrono::days(ages[i]));
        // Where no quote is found for that day, the first one stands in. Today's total and the
        // earlier ones thus cover the same companies, and a newcomer doesn't show up as growth of
        // its sector.
        values[i] = quote ? quote->capitalisation : quotes.front().capitalisation;
        sector.values[i] += values[i];
    }
    const auto change = [&](std::size_t age) { return (values[0] / values[age] - 1) * 100; };
    tables["BDLYMCAP"]
        .set("CO_CODE", company.code)
        .set("SECTORCODE", sectorCode(company.industry->sector))
        .set("CDATE", subject.span.lastPrice)
        .set("TMCAP", values[0])
        .set("TPRICE", quotes.back().close)
        .set("WMCVAR", change(1))
        .set("MMCVAR", change(2))
        .set("QMCVAR", change(3))
        .set("YMCVAR", change(4))
        .insert();
}

// Ratios are taken from the sums, not averaged over companies, so large ones weigh more. Profits
// of 10 on a worth of 50 and 10 on 150 give 20 / 200, a RONW of 10, where the mean of both would
// be about 13.
void GroupRows::writeRatios(const char* table, const Sums& sums,
                            void (*setGroup)(Table& row, const std::string& code))
{
    const std::vector<std::string>& names = tables[table].columns();
    for (const auto& [key, sum] : sums) {
        const double worth = sum.get("SHARECAP") + sum.get("RES");
        const double debt = sum.get("SLOAN") + sum.get("TOTOLOAN");
        const double sales = sum.get("STO") - sum.get("EXD");
        const double operating = sum.get("GP") + sum.get("INT");
        Table& row = tables[table];
        setGroup(row, key.first);
        row.set("YRC", key.second).set("NOR", sum.get("COMPANIES"));
        // Both tables go through the same list of ratios; one that the table has no column for, or
        // whose divisor is zero, is left unset.
        const auto ratio = [&](const char* name, double above, double below, double times = 1) {
            if (below != 0 && std::ranges::find(names, name) != names.end())
                row.set(name, above / below * times);
        };
        ratio("RONW", sum.get("NP"), worth, 100);
        ratio("DTE", debt, worth);
        ratio("ROCE", operating - sum.get("DEPN"), worth + debt, 100);
        ratio("CURRATIO", sum.get("TOTCASSET"), sum.get("TOTCLIAB"));
        ratio("INTCOVER", operating - sum.get("DEPN"), sum.get("INT"));
        ratio("INVTURN", sales, sum.get("INVTOTAL"));
        ratio("DEBTURN", sales, sum.get("SDB"));
        ratio("OPM", operating, sales, 100);
        ratio("NPM", sum.get("NP"), sales, 100);
        row.insert();
    }
}

void GroupRows::write(const Span& span)
{
    writeRatios("INDKEYFINRATIOS", ratios,
                [](Table& row, const std::string& code) { row.set("IND_CODE", code); });
    writeRatios("INDKEYFINRATIOS_KIV", sectorRatios,
                [](Table& row, const std::string& code) { row.set("SECTORCODE", std::stoi(code)); });
    // Only sectors that add() met with a market value are here, so the codes written can have
    // gaps.
    for (const auto& [name, sector] : sectors) {
        tables["SECTORMASTER"].set("SECTORCODE", sectorCode(name)).set("SECTORNAME", name).insert();
        const auto change = [&](std::size_t age) {
            return (sector.values[0] / sector.values[age] - 1) * 100;
        };
        tables["SECTORMCAP"]
            .set("SECTORCODE", sectorCode(name))
            .set("CDATE", span.lastPrice)
            .set("TMCAP", sector.values[0])
            .set("WVAR", change(1))
            .set("MVAR", change(2))
            .set("QVAR", change(3))
            .set("YVAR", change(4))
            .set("NOC", sector.companies)
            .insert();
    }
    // Nobody of it is listed.
    tables["SECTORMASTER"].set("SECTORCODE", 90).set("SECTORNAME", "Railways").insert();
    // Code 90 stays apart from the counted ones as long as there are fewer than 90 sectors.
    tables["SECTORMCAP"].set("SECTORCODE", 90).set("CDATE", span.lastPrice).set("NOC", 0).insert();
    for (const Industry& industry : industries())
        if (sectors.contains(industry.sector))
            tables["SECTORINDLINKS"]
                .set("SECTORCODE", sectorCode(industry.sector))
                .set("IND_CODE", industry.code)
                .set("INDCODE109", industry.group)
                .set("INDNAME109", industry.shortName)
                .insert();
}

void writePeerSets(Tables& tables, const std::vector<Company>& companies)
{
    // Takes the first eight matching companies in the order of the list. The count starts anew
    // with each call, and without a user the USERID column is not touched.
    const auto write = [&](const char* table, const char* user, const std::string& name, auto&& member) {
        int count = 0;
        for (const Company& company : companies) {
            if (count == 8 || !member(company))
                continue;
            ++count;
            Table& row = tables[table];
            if (user)
                row.set("USERID", user);
            row.set("PS_NAME", name)
                .set("CO_CODE", std::to_string(company.code))
                .set("CO_NAME", company.name)
                .set("PS_TYPE", "COM")
                .insert();
        }
    };
    const auto inSector = [](const char* sector) {
        // The pointer is captured by value because the inner lambda outlives this call. Making a
        // std::string of it compares the text, not addresses.
        return [sector](const Company& company) { return company.industry->sector == std::string(sector); };
    };
    // As the screener saves a selection of groups.
    for (const Industry& industry : industries()) {
        // The members of this set are industries, told from companies by the IND- before the code
        // and by the type AGG.
        if (industry.sector == std::string("Capital Goods"))
            tables["PEERSET"]
                .set("USERID", "ANALYST")
                .set("PS_NAME", "Makers of Machines")
                .set("CO_CODE", std::string("IND-") + industry.code)
                .set("CO_NAME", industry.shortName)
                .set("PS_TYPE", "AGG")
                .insert();
    }
    for (const char* user : {"ADMIN", "ANALYST"}) {
        write("PEERSET", user, "Capital Goods", inSector("Capital Goods"));
        write("PEERSET", user, "Watch List",
              [](const Company& company) { return company.code < 1000 && company.listedCompany(); });
        // One of its companies came in twice.
        const auto maker = [](const Company& company) { return company.code == 71 || company.code == 77; };
        write("PEERSET", user, "Dealer's Choice", maker);
        // A second call under the same name adds to the set, which then holds 71, 77 and 71 again
        // if both companies exist.
        write("PEERSET", user, "Dealer's Choice", [](const Company& company) { return company.code == 71; });
    }
    write("COMMONPEERSET", nullptr, "Lenders", inSector("Finance"));
    write("COMMONPEERSET", nullptr, "Exporters",
          [](const Company& company) { return company.industry->exports > .3; });
    write("QXPEERSET", nullptr, "Index Leaders", [](const Company& company) { return company.inSensex; });
    write("QXPEERSET", nullptr, "Materials",
          [](const Company& company) { return company.industry->material > .5 && company.sales > 500; });
}
