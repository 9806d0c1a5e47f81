/*
 * Writes the history of a company's share capital and, if it is listed, who held its shares at the
 * end of each quarter. writeHoldings() leads: writeCapital() comes first and runs for unlisted
 * companies too, then each quarter gets a Pattern of percentages from patternOf(). The pattern is
 * turned into whole shares for NEWSHPA and HOLDINGSIND and handed on to writeHolders() for the
 * named holders. Quarters are walked from the newest back, which the stop at the listing day and
 * the columns of LATSHP rely on. Columns set on a table stay with its current row until insert().
 */
#include "rows/holding_rows.h"

#include <algorithm>
#include <array>

namespace {

constexpr std::array institutions = {"Jeevanjyoti Life Assurance Corporation",
                                     "Suryodaya Provident Fund",
                                     "Arunodaya Pension Fund",
                                     "Bharatvikas General Insurance",
                                     "Northbridge Emerging Markets Fund",
                                     "Kestrel Bay Asia Growth Fund",
                                     "Malabar Reinsurance Company",
                                     "Halden Sovereign Investment Authority"};

struct Pattern
{
    double foreignPromoters;
    double promoters; // Indian
    double institutions;
    double custodians;
    // Taken as the remainder, so that the five parts come to 100.
    double others() const { return 100 - foreignPromoters - promoters - institutions - custodians; }
};

Pattern patternOf(const Subject& subject, std::size_t quarter, Random random)
{
    const Company& company = subject.company;
    const double control = promoterPart(company);
    const bool foreign = company.house->code == "MNCA";
    const double others = 100 - control;
    // The institutions' part of what the promoters leave grows with the logarithm of sales. Sales
    // of 500 give .15 + .09 * ln 25, about .44, so with promoters at 50 they hold about 22 percent
    // before the random factor. At most .72 * 1.1 * 1.01, about .80 of the rest, goes to them and
    // .03 to custodians, which keeps others() from turning negative.
    const double held =
        others * std::clamp(.15 + .09 * std::log(company.sales / 20), .05, .72) * random.between(.85, 1.1);
    // Moves the part by no more than one percent of itself from quarter to quarter, as a wave.
    const double drift = 1 + .01 * std::sin(double(quarter) * .7 + random.between(0, 6));
    return {foreign ? control : 0, foreign ? 0 : control, cents(held * drift),
            company.inSensex ? cents(others * .03) : 0};
}

void writeHolders(Tables& tables, const Subject& subject, Date day, double shares, const Pattern& pattern,
                  Random random)
{
    const auto write = [&](const std::string& name, double part) {
        tables["SHP1PER"]
            .set("CO_CODE", subject.company.code)
            .set("DATE", day)
            .set("NAME", name)
            .set("PERSTAKE", part)
            .set("NOOFSHARES", std::floor(shares * part / 100))
            .insert();
    };
    const Company& company = subject.company;
    // Only one of the two is above zero, so the sum is the whole part of the promoters, whichever
    // kind they are.
    const double control = pattern.promoters + pattern.foreignPromoters;
    // The first word of the name, or all of it when it has no space.
    const std::string family = company.name.substr(0, company.name.find(' '));
    if (pattern.foreignPromoters > 0) {
        write(family + " International Holdings BV", cents(control));
    } else if (company.house->code == "PSUC") {
        write("President of India", cents(control));
    } else {
        // The three factors add up to 1: a control of 50 is split into 31, 12 and 7.
        write(family + " Holdings Pvt Ltd", cents(control * .62));
        write(personName(random), cents(control * .24));
        write(family + " Family Trust", cents(control * .14));
    }
    double left = pattern.institutions;
    for (std::size_t i = 0; i < 5 && left > 1.2; ++i) {
        // Each institution takes 15 to 40 percent of what is left and .3 more, but not beyond it.
        // With 20 left and a draw of .25 it gets 5.3, and 14.7 remain for the next ones.
        const double part = cents(std::min(left, left * random.between(.15, .4) + .3));
        // One sold all its shares of company 6 for a while.
        const bool isAway = company.code == 6 && i == 1 && day == lastDay(subject.summary.quarters[1]);
        // Steps of 3 through eight names don't meet the same one twice in five rounds; company 6
        // gets the names at 6, 1, 4, 7 and 2. A part of 1 or less, or one that is away, gets no
        // row but is still taken off below, so the other holders keep their parts.
        if (part > 1 && !isAway)
            write(institutions[(std::size_t(company.code) + i * 3) % institutions.size()], part);
        left -= part;
    }
}

void writeCapital(Tables& tables, const Subject& subject)
{
    const Company& company = subject.company;
    const Accounts& first = subject.books.own.years.front();
    const double start = first.figures.get("EQC");
    const bool hadRights = company.code == 6;
    // Periods are year and month in one number, so 400 less is four years earlier. The rights
    // issue at known + 106 comes a year and six months later: 199403 leads to 199509. This needs a
    // month of June or earlier, or the sum would pass December.
    const Period known = hadRights ? first.period - 400 : std::max(first.period, company.firstYear);
    tables["EQTYHIS"]
        .set("CO_CODE", company.code)
        .set("YRC", known)
        .set("EQTYASON", lastDay(known))
        .set("EQTY", hadRights ? cents(start * 5 / 6) : start)
        .set("REMARKS", "Paid-up capital")
        .insert();
    if (hadRights)
        tables["EQTYHIS"]
            .set("CO_CODE", company.code)
            .set("YRC", known + 106)
            .set("EQTYASON", lastDay(known + 106))
            .set("EQTY", start)
            .set("REMARKS", "Rights issue")
            .set("PREMIUM", 240)
            .set("RATION", 1)
            .set("RATIOD", 5)
            .set("NOTES", "One share of Rs 10 for every five held, at Rs 250.")
            .insert();
    for (const CapitalChange& change : company.changes) {
        const bool bonus = change.kind == CapitalChange::Kind::Bonus;
        const auto colon = change.text.find(':');
        // The row is left open here, because a bonus still adds its NOTES before the insert. The
        // text needs a number on both sides of the colon, as std::stod throws without one; 1:2
        // gives a RATION of 1 and a RATIOD of 2.
        tables["EQTYHIS"]
            .set("CO_CODE", company.code)
            .set("YRC", periodOf(change.day))
            .set("EQTYASON", change.day)
            .set("EQTY", capitalAt(company, start, change.day).equity)
            .set("REMARKS", bonus ? "Bonus issue" : "Sub-division of shares")
            .set("RATION", std::stod(change.text.substr(0, colon)))
            .set("RATIOD", std::stod(change.text.substr(colon + 1)));
        if (bonus)
            tables["EQTYHIS"].set("NOTES", "Bonus shares in the ratio " + change.text +
                                               " allotted by capitalising reserves.");
        tables["EQTYHIS"].insert();

        if (bonus) {
            // Finds the last accounts that ended before the bonus, for its BV and EPS. The last
            // match wins, so the years must run from old to new; without a match the first
            // accounts are used.
            const Accounts* year = &first;
            for (const Accounts& one : subject.books.own.years)
                if (lastDay(one.period) < change.day)
                    year = &one;
            tables["BONUS"]
                .set("CO_CODE", company.code)
                .set("YRC", company.code == 17 ? periodOf(change.day) / 100 : periodOf(change.day))
                .set("YEAR", periodOf(change.day) / 100)
                .set("RATIO", change.text)
                .set("BV", year->figures.get("BV"))
                .set("EPS", year->figures.get("EPS"))
                .insert();
        }
    }
}

} // namespace

void writeHoldings(Tables& tables, const Subject& subject)
{
    const Company& company = subject.company;
    writeCapital(tables, subject);
    if (!company.listedCompany())
        return;

    std::vector<Date> days;
    const double start = subject.books.own.years.front().figures.get("EQC");
    for (std::size_t i = 0; i < subject.summary.quarters.size(); ++i) {
        const Date day = lastDay(subject.summary.quarters[i]);
        // The quarters that follow are older still, so none of them can be after the listing.
        if (day < company.listed)
            break;
        days.push_back(day);
        const Capital capital = capitalAt(company, start, day);
        const double shares = std::round(capital.shares());
        const Pattern pattern = patternOf(subject, i, subject.random(Holdings));
        const auto part = [&](double percent) { return std::floor(shares * percent / 100); };
        const double foreign = part(pattern.foreignPromoters);
        const double indian = part(pattern.promoters);
        const double held = part(pattern.institutions);
        const double custodians = part(pattern.custodians);
        // The other parts are rounded down, and what this loses goes to the others, so the total
        // is exact. Of 1001 shares, 50 percent give 500 and 20 percent 200, and 301 are left
        // instead of 300.
        const double others = shares - foreign - indian - held - custodians;
        const double sharesNow = shares * adjustment(company, day);
        // One holder for each 260 shares held by others, on top of 900 and up to four million.
        // With 26 million adjusted shares and 40 percent with others, that is 40000 + 900.
        const double holders = std::floor(std::min(4e6, 900 + sharesNow * pattern.others() / 100 / 260));

        const double foreignCount = foreign > 0 ? 1 : 0;
        const double promoterCount = indian > 0 ? 3 + company.code % 14 : 0;
        // Company 53 has no number of institutions and no trust columns. The zero below keeps its
        // HGRTOTAL equal to the counts that are written.
        const bool isComplete = company.code != 53;
        const double institutionCount = isComplete ? 4 + company.code % 170 : 0;
        if (isComplete) {
            tables["NEWSHPA"].set("HPISUBTOT", institutionCount);
            tables["HOLDINGSIND"].set("NSTRUST", 0).set("NTRUST", 0);
        }

        // Percentages come from the pattern and numbers from the rounded shares, so the two can
        // differ slightly. DGRTOTAL adds up the four D columns and leaves the custodians out.
        tables["NEWSHPA"]
            .set("CO_CODE", company.code)
            .set("DATE", day)
            .set("YRC", subject.summary.quarters[i])
            .set("NPFSUBTOT", foreign)
            .set("NPMSUBTOT", indian)
            .set("NPISUBTOT", held)
            .set("NPSUBTOT", others)
            .set("NCUST", custodians)
            .set("NGRTOTAL", shares)
            .set("PPFSUBTOT", pattern.foreignPromoters)
            .set("PPMSUBTOT", pattern.promoters)
            .set("PPISUBTOT", pattern.institutions)
            .set("PPSUBTOT", cents(pattern.others()))
            .set("PCUST", pattern.custodians)
            .set("PGRTOTAL", 100)
            .set("HPFSUBTOT", foreignCount)
            .set("HPMSUBTOT", promoterCount)
            .set("HPSUBTOT", holders)
            .set("HGRTOTAL", foreignCount + promoterCount + institutionCount + holders)
            .set("DPFSUBTOT", foreign)
            .set("DPMSUBTOT", indian)
            .set("DPISUBTOT", held)
            .set("DPSUBTOT", std::floor(others * .97))
            .set("DGRTOTAL", foreign + indian + held + std::floor(others * .97))
            .insert();

        // HOLDINGSIND cuts the same shares differently: 45 percent of the institutions' part moves
        // to the foreign holders, and the others are split into companies, employees and public.
        // The pieces still add up to all shares.
        const double otherCompanies = std::floor(others * .21);
        const double employees = std::floor(others * .01);
        const double foreignHolders = std::floor(held * .45);
        const auto percent = [&](double number) { return number / shares * 100; };
        tables["HOLDINGSIND"]
            .set("CO_CODE", company.code)
            .set("DATE", day)
            .set("YRC", subject.summary.quarters[i])
            .set("NSPROMOTER", foreign + indian)
            .set("NSHOLDIN_C", 0)
            .set("NSFORN_TOT", foreignHolders + custodians)
            .set("NSINST_TOT", held - foreignHolders)
            .set("NSGOVT_TOT", 0)
            .set("NSSUBS_COS", 0)
            .set("NSOTHER_CO", otherCompanies)
            .set("NSPUBLIC", others - otherCompanies - employees)
            .set("NSEMPLOYEE", employees)
            .set("NSOTHERS", 0)
            .set("NSNPDIR", 0)
            .set("NTOTSHARE", shares)
            .set("NPROMOTER", percent(foreign + indian))
            .set("NHOLDING_C", 0)
            .set("NFORN_TOT", percent(foreignHolders + custodians))
            .set("NINST_TO", percent(held - foreignHolders))
            .set("NGOVT_TOT", 0)
            .set("NSUBS_COS", 0)
            .set("NOTHER_COS", percent(otherCompanies))
            .set("NPUBLIC", percent(others - otherCompanies - employees))
            .set("NEMPLOYEE", percent(employees))
            .set("NOTHERS", 0)
            .set("NNPDIR", 0)
            .set("NPMGT", 100)
            .insert();
        // Named holders are kept for the eight newest quarters only.
        if (i < 8)
            writeHolders(tables, subject, day, shares, pattern, subject.random(Holdings));
    }
    if (days.empty())
        return;
    Table& latest = tables["LATSHP"];
    latest.set("CO_CODE", company.code);
    // The newest day goes to LATEST and up to nine older ones to LATEST1 to LATEST9; a shorter
    // history leaves the last columns unset.
    for (std::size_t i = 0; i < std::min<std::size_t>(10, days.size()); ++i)
        latest.set(i == 0 ? "LATEST" : "LATEST" + std::to_string(i), days[i]);
    latest.insert();
}
