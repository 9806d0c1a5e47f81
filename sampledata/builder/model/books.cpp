/*
 * Builds a company's yearly and quarterly accounts, alone and, where it is consolidated, merged
 * with its subsidiaries. makeBooks lays out the financial years, has simulate fill the yearly
 * figures, splits these with addQuarters and merges the two sets with consolidate. The
 * subsidiaries are simulated first, because the price of their shares goes into the company's own
 * plan. Quarters have to exist before consolidating, since the minority's yearly profit is summed
 * from them. Rounding with cents along the way keeps parts and totals in step to two decimals.
 */
#include "model/books.h"

#include "model/accounts.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// The parts of a year's figure that its quarters report; they add up to it to the last paisa.
std::vector<double> spread(double total, const std::vector<double>& weights)
{
    std::vector<double> parts;
    double whole = 0;
    for (const double weight : weights)
        whole += weight;
    // The last part takes what rounding leaves over: 100 over three equal weights gives 33.33,
    // 33.33 and 33.34. With two or more weights their sum is a divisor and must not be zero.
    double left = total;
    for (std::size_t i = 0; i + 1 < weights.size(); ++i) {
        parts.push_back(cents(total * weights[i] / whole));
        left -= parts.back();
    }
    parts.push_back(cents(left));
    return parts;
}

// Writes only figures derived from the quarter's other lines, so it can run again once tax is
// known. STOCK_ADJ lowers the expenses, and PYADJHYL comes in after tax.
void addTotals(Figures& q)
{
    q["STOHYL"] = cents(q["GROSS_STO"] - q["EXCIS_DUTY"]);
    q["TOTINCHYL"] = cents(q["STOHYL"] + q["OINCHYL"]);
    q["TOTEXPHYL"] = cents(q["RMC"] + q["PURTRGDS"] + q["EMC"] + q["POWER_FUEL"] + q["SAC"] + q["PROVNOFF"] +
                           q["IMPARMENT"] + q["OTH_EXP"] - q["STOCK_ADJ"]);
    q["OPHYL"] = cents(q["TOTINCHYL"] - q["TOTEXPHYL"]);
    q["GPHYL"] = cents(q["OPHYL"] - q["INTHYL"]);
    q["PYADJHYL"] = cents(q["EXSAHYL"] + q["EXSIHYL"] + q["EXFOREXHYL"] + q["VRSADJHYL"]);
    q["NPHYL"] = cents(q["GPHYL"] - q["DEPNHYL"] - q["TAXHYL"] - q["FRBENTAX"] - q["DEFTAX"] + q["PYADJHYL"]);
}

void addQuarters(Books& books, const Company& company, double firstEquity, Random& random)
{
    // Drawn once, so the years share one seasonal pattern. The cosine below nearly repeats after
    // four quarters: about 1, -.03, -1 and .09.
    const double season = random.between(-.06, .09);
    for (Accounts& year : books.years) {
        Figures& f = year.figures;
        const int count = year.months / 3;
        std::vector<double> even(std::size_t(count), 1.);
        std::vector<double> sold;
        std::vector<double> spent;
        // Staff is hired and paid more in the course of a year, debt and what savings bring come and go.
        std::vector<double> paid;
        std::vector<double> owed;
        std::vector<double> earned;
        for (int i = 0; i < count; ++i) {
            sold.push_back(1 + .03 * i + season * std::cos(i * 1.6) + .02 * random.normal());
            if (year.period == 202103)
                sold.back() *= std::array{.58, .93, 1.16, 1.27, 1.2}[std::size_t(i)];
            spent.push_back(sold.back() * random.between(.985, 1.015));
            paid.push_back(1 + .018 * i + random.between(-.012, .012));
            owed.push_back(random.between(.94, 1.06));
            earned.push_back(random.between(.7, 1.3));
        }
        // Moved out of RMC, not added to it: 1000 becomes 880 in RMC and 120 in PURTRGDS.
        const double traded = company.industry->kind == Industry::Kind::General ? cents(f["RMC"] * .12) : 0;
        // Pairs a quarter's key with the year's total and the weights that split it. The rows
        // refer to the vectors above, which must stay alive and unchanged until spread has read
        // them.
        const struct
        {
            const char* name;
            double total;
            const std::vector<double>& weights;
        } lines[] = {
            {"GROSS_STO", f["STO"], sold},
            {"EXCIS_DUTY", f["EXD"], sold},
            {"OINCHYL", f["OTHINC"], earned},
            {"RMC", cents(f["RMC"] - traded), spent},
            {"PURTRGDS", traded, spent},
            {"STOCK_ADJ", f["STOCK_ADJ"], even},
            {"EMC", f["EMC"], paid},
            {"POWER_FUEL", f["PFC"], sold},
            {"SAC", f["SAC"], sold},
            {"PROVNOFF", f["TEXMI"], sold},
            {"OTH_EXP", cents(f["OMFGEXP"] + f["OTHEXP"] - f["EXPCAP"]), sold},
            {"INTHYL", f["INT"], company.industry->kind == Industry::Kind::General ? owed : sold},
            {"DEPNHYL", f["DEPN"], even},
            {"EXSIHYL", f["PYADJ"], even},
        };
        std::vector<Accounts> quarters;
        // Counts back from the year's end: twelve months to 202003 give 201906, 201909, 201912 and
        // 202003.
        for (int i = 0; i < count; ++i)
            quarters.push_back({addMonths(year.period, -3 * (count - 1 - i)), 3, {}});
        for (const auto& line : lines) {
            const std::vector<double> parts = spread(line.total, line.weights);
            for (std::size_t i = 0; i < quarters.size(); ++i)
                quarters[i].figures[line.name] = parts[i];
        }
        // What happens once a year is in one quarter.
        const int once = random.below(count);
        quarters[std::size_t(once)].figures["EXSAHYL"] = f["EXTRAITEM"];

        std::vector<double> profits;
        double positive = 0;
        for (Accounts& quarter : quarters) {
            // This first pass supplies GPHYL, which the tax weights need; NPHYL is only final
            // after the second pass below.
            addTotals(quarter.figures);
            profits.push_back(std::max(0., quarter.figures["GPHYL"] - quarter.figures["DEPNHYL"]));
            positive += profits.back();
        }
        // Loss-making quarters weigh nothing, so profits of 30, -10, 50 and 20 split a tax of 25
        // into 7.5, 0, 12.5 and 5. Without a profitable quarter the weights would add up to zero,
        // hence the even split.
        if (positive <= 0)
            profits = even;
        const std::vector<double> tax = spread(f["TAX"], profits);
        const std::vector<double> deferred = spread(f["DEFTAX"], profits);
        for (std::size_t i = 0; i < quarters.size(); ++i) {
            Figures& q = quarters[i].figures;
            q["TAXHYL"] = tax[i];
            q["DEFTAX"] = deferred[i];
            addTotals(q);
            const Capital capital = capitalAt(company, firstEquity, lastDay(quarters[i].period));
            q["EQCHYL"] = capital.equity;
            q["FVHYL"] = capital.faceValue;
            // The quarter's place within its year, starting at 1.
            q["NOOFMONTHS"] = double(i + 1);
            if (i + 1 == quarters.size()) {
                q["RESHYL"] = f["RESTOT"];
                q["BVHYL"] = f["BV"];
                q["DIVHYL"] = f["ANNDIVP"];
            }
            // Has to come last, as q still refers to the quarter being moved.
            books.quarters.push_back(std::move(quarters[i]));
        }
    }
}

// Adds the subsidiaries line by line; what the company paid for them goes out against their capital.
Books consolidate(const Books& own, const Books& others, double minority, double paid)
{
    const auto minorityPart = [&](const Accounts& quarter) {
        return cents(minority * quarter.figures.get("NPHYL"));
    };
    // Works on a copy, because figures from the company's own books are needed again after the
    // addition. Years and quarters are matched by index, so both sets must cover the same periods.
    Books group = own;
    for (std::size_t i = 0; i < group.years.size(); ++i) {
        Figures& f = group.years[i].figures;
        const Figures& other = others.years[i].figures;
        for (const auto& [name, value] : other)
            if (name != "EQC" && name != "PRNCPD" && name != "FV" && name != "NOEQPDUP" &&
                name != "SHARECAP" && name != "NOM")
                f[name] = cents(f[name] + value);
        const double outside = cents(minority * (other.get("SHARECAP") + other.get("RESTOT")));
        // The two shares together equal SHARECAP plus RESTOT less the price, which matches what
        // INVEST loses below. With a minority of .2, capital 100, reserves 50 and 80 paid,
        // outsiders get 30 and the group's reserves gain 40.
        const double reserves = other.get("RESTOT") - (outside - (other.get("SHARECAP") - paid));
        f["MININTL"] = outside;
        f["MININTP2"] = 0;
        // Summing the rounded quarterly parts makes the year agree with the MININT2 of its
        // quarters. The window excludes the previous year's end: twelve months to 202003 take
        // quarters after 201903.
        for (const Accounts& quarter : others.quarters)
            if (quarter.period <= others.years[i].period &&
                quarter.period > addMonths(others.years[i].period, -others.years[i].months))
                f["MININTP2"] = cents(f["MININTP2"] + minorityPart(quarter));
        f["NPAMI"] = cents(f["NP"] - f["MININTP2"]);
        f["SHRPRM"] = own.years[i].figures.get("SHRPRM");
        f["RRES"] = own.years[i].figures.get("RRES");
        f["RESTOT"] = cents(own.years[i].figures.get("RESTOT") + reserves);
        f["RES"] = cents(f["RESTOT"] - f["RRES"]);
        f["INVEST"] = cents(f["INVEST"] - paid);
        f["INVSUB"] = 0;
        // The others' part of the profit never reaches the company's own reserves.
        f["PNLBF"] = i == 0 ? f["PNLBF"] : group.years[i - 1].figures["PNLCD"];
        // PNLBF is the previous year's PNLCD, so the years must be worked through oldest first.
        f["APPROP"] = cents(f["NPAMI"] + f["PNLBF"]);
        f["PNLCD"] = cents(f["APPROP"] - f["DIVR"] - f["PRDIV"] - f["DIVTAX"] - f["APPSTRES"]);
        const double shares = f["EQC"] / f["FV"];
        f["EPS"] = f["EPS1"] = (f["NPAMI"] - f["PRDIV"]) / shares;
        f["BV"] = (f["EQC"] + f["RESTOT"]) / shares;
        f["ANNDIVP"] = f["DIVPER"] = f["DIVR"] / f["EQC"] * 100;
    }
    for (std::size_t i = 0; i < group.quarters.size(); ++i) {
        Figures& q = group.quarters[i].figures;
        const Figures& other = others.quarters[i].figures;
        for (const auto& [name, value] : other)
            if (name != "EQCHYL" && name != "FVHYL" && name != "NOOFMONTHS" && name != "DIVHYL" &&
                name != "BVHYL" && name != "RESHYL")
                q[name] = cents(q[name] + value);
        q["MININT2"] = minorityPart(others.quarters[i]);
        q["NPAMI"] = cents(q["NPHYL"] - q["MININT2"]);
    }
    // The copied year-end quarters still hold the company's own reserves and book value, so the
    // group's replace them.
    for (Accounts& year : group.years)
        for (Accounts& quarter : group.quarters)
            if (quarter.period == year.period) {
                quarter.figures["RESHYL"] = year.figures["RESTOT"];
                quarter.figures["BVHYL"] = year.figures["BV"];
            }
    return group;
}

} // namespace

double cents(double value)
{
    const double rounded = std::round(value * 100) / 100;
    // Turns a negative zero, as from -0.004, into a plain one.
    return rounded == 0 ? 0 : rounded;
}

// Replays the changes up to and including the day on the equity before any bonus. A bonus
// multiplies equity and leaves the face value; the other kind does the reverse. The last
// applicable face value in the list wins, so order matters.
Capital capitalAt(const Company& company, double equity, Date day)
{
    Capital capital{equity, company.faceValue};
    for (const CapitalChange& change : company.changes) {
        if (change.day > day)
            continue;
        if (change.kind == CapitalChange::Kind::Bonus)
            capital.equity = cents(capital.equity * change.ratio);
        else
            capital.faceValue = change.newFaceValue;
    }
    return capital;
}

CompanyBooks makeBooks(const Company& company, std::uint64_t seed, const Span& span)
{
    // The subsidiaries draw from a stream of their own, so their draws don't shift the company's.
    // Within a stream, an added or reordered draw changes what follows.
    Random random(seed, std::uint64_t(company.code) * 64 + 1);
    Plan plan{company, {}, {}, company.sales, 0, false};
    // The latest year that is over and published by the span's last quarter; only those to March are
    // published with it.
    const Period published = company.yearEnd == 3 ? span.lastQuarter : addMonths(span.lastQuarter, -3);
    // A year end later than the published month belongs to the year before: with 202409 published,
    // a December company's last year is 2023.
    const int lastYear = published / 100 - (company.yearEnd > published % 100);
    for (int year = lastYear - span.years; year <= lastYear + 1; ++year) {
        const Period period = year * 100 + company.yearEnd;
        plan.periods.push_back(period);
        // Must compare before the ends are shifted below.
        plan.months.push_back(period == company.longYear ? 15 : period == company.shortYear ? 9 : 12);
    }
    // A year of fifteen months ends a quarter later than the ones before, one of nine a quarter earlier.
    for (Period& period : plan.periods)
        if (period < company.shortYear)
            period = addMonths(period, 3);
    // With a longYear of 202103, the end 202003 moves to 201912, leaving fifteen months between
    // them.
    if (company.longYear)
        for (std::size_t i = 0; i < plan.periods.size(); ++i)
            if (plan.periods[i] < company.longYear)
                plan.periods[i] = addMonths(plan.periods[i], -3);

    CompanyBooks books;
    Random subsidiaryRandom(seed, std::uint64_t(company.code) * 64 + 2);
    Books others;
    double paid = 0;
    if (company.consolidated) {
        books.minority = subsidiaryRandom.chance(.5) ? subsidiaryRandom.between(.05, .3) : 0;
        Plan otherPlan = plan;
        otherPlan.sales = company.sales * subsidiaryRandom.between(.06, .35);
        otherPlan.isSubsidiary = true;
        others = simulate(otherPlan, subsidiaryRandom);
        paid = cents(others.years.front().figures["SHARECAP"] * (1 - books.minority));
        plan.subsidiaries = paid;
    }
    books.own = simulate(plan, random);
    // Takes out bonuses already contained in the first year's equity, since capitalAt applies them
    // again: 20 after a bonus with ratio 2 starts from 10.
    const double firstEquity = [&] {
        const Accounts& first = books.own.years.front();
        double equity = first.figures.get("EQC");
        for (const CapitalChange& change : company.changes)
            if (change.kind == CapitalChange::Kind::Bonus && change.day <= lastDay(first.period))
                equity /= change.ratio;
        return equity;
    }();
    addQuarters(books.own, company, firstEquity, random);
    if (company.consolidated) {
        // The equity and face value written here are the company's, but consolidate skips both
        // when adding.
        addQuarters(others, company, firstEquity, subsidiaryRandom);
        books.group = consolidate(books.own, others, books.minority, paid);
    }
    return books;
}
