#include "rows/detail_rows.h"

#include <algorithm>
#include <array>
#include <optional>

namespace {

constexpr std::size_t detailedYears = 3;

std::string familyOf(const Company& company)
{
    return company.name.substr(0, company.name.find(' '));
}

constexpr int components = 35; // the subsidiary of 6 that has accounts of its own

std::vector<std::string> subsidiariesOf(const Company& company)
{
    if (company.code == 6)
        return {"Indravanta Components Ltd", "Indravanta Global FZE", "Indravanta Grid Services Pvt Ltd"};
    std::vector<std::string> names = {familyOf(company) + " Ventures Pvt Ltd"};
    if (company.sales > 1000)
        names.push_back(familyOf(company) + " Overseas Pte Ltd");
    return names;
}

// Parts of 1 that get smaller: for one name 1, for two .65 and .35 and so on.
std::vector<double> shares(std::size_t count)
{
    if (count == 1)
        return {1};
    if (count == 2)
        return {.65, .35};
    return {.55, .3, .15};
}

// Of the first subsidiary, where it is a company of the database.
std::optional<Figures> publishedFigures(const Subject& subject, Period period)
{
    if (subject.company.code != 6)
        return {};
    for (const Company& company : subject.companies) {
        if (company.code != components)
            continue;
        for (const Accounts& year : makeBooks(company, subject.seed, subject.span).own.years) {
            if (year.period == period)
                return year.figures;
        }
    }
    return {};
}

// How many shares of 10 rupees the company holds of it.
double sharesHeld(const Subject& subject, const Figures& subsidiary)
{
    return std::round(subsidiary.get("EQC") * (1 - subject.books.minority) * 1e6);
}

void writeSubsidiaries(Tables& tables, const Subject& subject, std::size_t number)
{
    const Figures& own = subject.books.own.years[number].figures;
    const Figures& group = subject.books.group->years[number].figures;
    const Period period = subject.books.own.years[number].period;
    const std::vector<std::string> names = subsidiariesOf(subject.company);
    const std::vector<double> parts = shares(names.size());
    const std::optional<Figures> first = publishedFigures(subject, period);
    for (std::size_t i = 0; i < names.size(); ++i) {
        // What the group has besides the company is that of its subsidiaries.
        const auto part = [&](const char* name) {
            const double all = group.get(name) - own.get(name);
            if (!first)
                return cents(all * parts[i]);
            return i == 0 ? first->get(name) : cents((all - first->get(name)) * parts[i] / (1 - parts[0]));
        };
        const bool isPublished = first && i == 0;
        const double capital =
            isPublished ? first->get("EQC") : own.get("INVSUB") / (1 - subject.books.minority) * parts[i];
        Table& row = tables["SUBSIND"];
        row.set("CO_CODE", subject.company.code)
            .set("SUBNAME", names[i])
            .set("YRC", period)
            .set("SUB_YRC", period);
        row.set("NOOFSHARE",
                isPublished ? sharesHeld(subject, *first) : std::round(own.get("INVSUB") * parts[i] * 1e6))
            .set("FV", 10)
            .set("INVCOST", cents(own.get("INVSUB") * parts[i]));
        row.set("PER_HOLD", cents((1 - subject.books.minority) * 100)).set("DEALTNP", 0).set("DEALTCNP", 0);
        row.set("NDEALTNP", part("NP")).set("NDEALTCNP", part("RESTOT"));
        row.set("EQCSUB", cents(capital)).set("RESSUB", part("RESTOT")).set("FIXASSETS", part("FIXASSETS"));
        row.set("NCASSETS", part("NWCAP")).set("STOSUB", part("STO"));
        row.set("PATSUB", part("NP"));
        if (const auto& products = subject.company.industry->products; !products.empty()) {
            row.set("PROD1SUB", products[i % products.size()].name);
            if (i == 0 && products.size() > 1)
                row.set("PROD2SUB", products.back().name);
        }
        row.insert();
    }
}

// Whose shares the others hold: a part of what they invest, and no more than a small part of the company.
struct Investee
{
    int code;
    double part;
    double most;  // crores
    double price; // before splits and bonuses
};
constexpr std::array investees = {Investee{17, .06, 45, 410}, Investee{23, .05, 110, 690},
                                  Investee{59, .05, 160, 1240}, Investee{71, .05, 200, 880},
                                  Investee{47, .01, 3, 140}};

// What else they put their money into; banks lend more to the state, which gets the rest as well.
struct Paper
{
    const char* table;
    const char* name;
    double part;
    double partOfBank;
    double price; // of a unit; 0: not held in units
};
constexpr std::array papers = {Paper{"QUOTEDUNITS", "Navnidhi Exchange Traded Fund", .21, .003, 88},
                               Paper{"QUOTEDUNITS", "Arunodaya Gold Fund", .09, .001, 52},
                               Paper{"UNQUOTEDUNITS", "Samriddhi Liquid Fund - Growth", .1, .006, 2140},
                               Paper{"UNQUOTEDUNITS", "Navnidhi Overnight Fund - Growth", .04, .004, 1310},
                               Paper{"DEBENTURE", "8.25% Debentures, Kaveri Housing Finance", .09, .08, 0},
                               Paper{"DEBENTURE", "7.90% Debentures, Setubandh Highways", .05, .05, 0},
                               Paper{"GOVTSEC", "6.54% Government of India 2032", .08, .35, 0}};

// How many shares one has become.
double growth(const Company& company, Period until)
{
    double shares = 1;
    for (const CapitalChange& change : company.changes)
        if (change.day <= lastDay(until))
            shares *= change.ratio;
    return shares;
}

// Everything that AG.INVEST consists of.
void writeInvestments(Tables& tables, const Subject& subject, const Accounts& year)
{
    const Company& company = subject.company;
    const auto row = [&](const char* table, const char* column, const std::string& name,
                         double cost) -> Table& {
        return tables[table]
            .set("CO_CODE", company.code)
            .set("YRC", year.period)
            .set(column, name)
            .set("VAL_F_INV", cost);
    };
    const auto holding = [&](const char* table, const std::string& name, double cost, double price,
                             int code) {
        Table& held = row(table, "INVCO_NAME", name, cost);
        if (code)
            held.set("INVCO_CODE", code);
        held.set("YEAR", year.period / 100).set("N_SH_HLD", std::round(cost * 1e7 / price)).insert();
    };

    const double subsidiaries = year.figures.get("INVSUB");
    double left = subsidiaries;
    const std::vector<std::string> names = subsidiariesOf(company);
    for (std::size_t i = 0; i < names.size() && left > 0; ++i) {
        const double cost =
            i + 1 == names.size() ? cents(left) : cents(subsidiaries * shares(names.size())[i]);
        const std::optional<Figures> published =
            i == 0 ? publishedFigures(subject, year.period) : std::nullopt;
        if (published)
            holding("UNQUOTED", names[i], cost, cost * 1e7 / sharesHeld(subject, *published), components);
        else
            holding("UNQUOTED", names[i], cost, 10, 0);
        left -= cost;
    }

    const double free = cents(year.figures.get("INVEST") - subsidiaries);
    left = free;
    Random random = subject.random(Investments);
    for (const Investee& investee : investees) {
        const double cost = cents(std::min(free * investee.part, investee.most * random.between(.3, 1)));
        const auto held = std::find_if(subject.companies.begin(), subject.companies.end(),
                                       [&](const Company& other) { return other.code == investee.code; });
        if (cost < .1 || held == subject.companies.end() || held->code == company.code)
            continue; // nobody holds shares in itself
        holding("QUOTED", held->name, cost, investee.price / growth(*held, year.period), investee.code);
        left -= cost;
    }
    const bool isBank = company.industry->kind == Industry::Kind::Bank;
    for (const Paper& paper : papers) {
        const double cost = cents(free * (isBank ? paper.partOfBank : paper.part));
        if (cost <= 0)
            continue;
        if (paper.price > 0)
            holding(paper.table, paper.name, cost, paper.price, 0);
        else
            row(paper.table, "SECNAME", paper.name, cost).insert();
        left -= cost;
    }
    if (cents(left) > 0)
        row("GOVTSEC", "SECNAME", "7.10% Government of India 2034", cents(left)).insert();
}

void writeEnergy(Tables& tables, const Subject& subject, const Accounts& year)
{
    const double cost = year.figures.get("PFC");
    const Industry& industry = *subject.company.industry;
    if (cost < 1 || (industry.power < .02 && subject.company.code != 6))
        return;
    struct Source
    {
        const char* name;
        const char* unit;
        double part;
        double rate;
        const char* smallUnit; // what one unit of a product takes is measured in
        double smallUnits;
    };
    constexpr std::array sources = {Source{"Electricity - Purchased", "KWH", .58, 7.4, "KWH", 1},
                                    Source{"Coal", "MT", .27, 4650, "KG", 1000},
                                    Source{"Furnace Oil", "KL", .15, 46800, "LTR", 1000}};
    for (const Source& source : sources) {
        const double value = cents(cost * source.part);
        Table& row = tables["PFDATABULK"];
        row.set("CO_CODE", subject.company.code).set("YRC", year.period).set("YEAR", year.period / 100);
        row.set("CATEGORY", source.part > .5 ? "Power" : "Fuel")
            .set("NAME", source.name)
            .set("UOM", source.unit);
        row.set("QUANTITY", std::floor(value * 1e7 / source.rate))
            .set("RATE", source.rate)
            .set("TOTALCOST", value)
            .insert();
        for (const Product& product : industry.products) {
            if (product.price <= 0)
                continue;
            const double perUnit = product.price * cost / year.figures.get("STO") * source.part /
                                   source.rate * source.smallUnits;
            Table& unit = tables["PFDATAUNIT"];
            unit.set("CO_CODE", subject.company.code)
                .set("YRC", year.period)
                .set("YEAR", year.period / 100)
                .set("PRNAME", product.name);
            unit.set("CATEGORY", source.part > .5 ? "Power" : "Fuel")
                .set("NAME", source.name)
                .set("UOM", source.smallUnit)
                .set("RATE", cents(perUnit))
                .insert();
        }
    }
}

// As many as a record has room for.
constexpr std::array provisions = {"Warranties",
                                   "Doubtful debts",
                                   "Leave encashment",
                                   "Gratuity",
                                   "Pensions",
                                   "Performance pay",
                                   "Voluntary retirement",
                                   "Liquidated damages",
                                   "Slow-moving stocks",
                                   "Onerous contracts",
                                   "Site restoration",
                                   "Disputed entry tax",
                                   "Disputed excise duty",
                                   "Wage revision",
                                   "Lease liabilities",
                                   "Technical know-how",
                                   "Government grants",
                                   "Investments",
                                   "Arbitration awards",
                                   "Other provisions"};

void writeDeferredTax(Tables& tables, const Company& company, const Accounts& year, const char* table)
{
    const double net = year.figures.get("DTAXCL") - year.figures.get("DTAXCA");
    const double assets = cents(std::abs(net) * .4 + .05);
    const double liabilities = cents(net + assets);
    const double owed = std::max(0., liabilities);
    const double owned = cents(owed - net);
    Table& row = tables[table];
    row.set("CO_CODE", company.code).set("YRC", year.period);
    if (owed > 0)
        row.set("LSEG1", "Depreciation").set("LVAL1", owed);
    if (owned > 0 && company.code == 71) {
        double left = owned;
        for (std::size_t i = 0; i < provisions.size(); ++i) {
            const std::string item = std::to_string(i + 1);
            const double value = i + 1 == provisions.size() ? cents(left) : cents(left / 4);
            row.set("ASEG" + item, provisions[i]).set("AVAL" + item, value);
            left -= value;
        }
    } else if (owned > 0) {
        row.set("ASEG1", "Provisions allowed when paid").set("AVAL1", cents(owned * .7));
        row.set("ASEG2", "Retirement benefits").set("AVAL2", cents(owned - cents(owned * .7)));
    }
    row.set("LTOTAL", owed).set("ATOTAL", owned).insert();
}

void writeRelatedParties(Tables& tables, const Subject& subject, const Accounts& year)
{
    const Company& company = subject.company;
    const bool hasGroup = subject.books.group.has_value();
    const auto party = [&](const std::string& name, const char* relation) {
        tables["DBDRPT1"]
            .set("CO_CODE", company.code)
            .set("YRC", year.period)
            .set("NAME", name)
            .set("RELN", relation)
            .insert();
    };
    party(familyOf(company) + " Holdings Pvt Ltd", "Holding company");
    party(personName(chairmanOf(company)), "Key management personnel");
    party(familyOf(company) + " Family Trust", "Controlled by key management");
    if (hasGroup) {
        for (const std::string& name : subsidiariesOf(company))
            party(name, "Subsidiary");
        party(familyOf(company) + " Credit Ltd", "Associate");
        party(familyOf(company) + " Shinwa Systems Ltd", "Joint venture");
    }

    const double sales = year.figures.get("STO"), dividend = year.figures.get("DIVR");
    const auto dealings = [&](const char* nature,
                              const std::vector<std::pair<const char*, double>>& amounts) {
        Table& row = tables["DBDRPT2"];
        bool isAny = false;
        for (const auto& [with, amount] : amounts)
            if (cents(amount) > 0) {
                row.set(with, cents(amount));
                isAny = true;
            }
        if (isAny)
            row.set("CO_CODE", company.code).set("YRC", year.period).set("NAT_TRANS", nature).insert();
    };
    const double toGroup = hasGroup ? sales : 0;
    dealings("Sale of goods and services", {{"SUBSI", toGroup * .02}, {"JV", toGroup * .004}});
    dealings("Purchase of goods and services", {{"SUBSI", toGroup * .012}, {"ASSOC", toGroup * .001}});
    dealings("Rent paid", {{"OTH", sales * .0004}, {"RKMP", sales * .00005}});
    dealings("Remuneration", {{"KMP", year.figures.get("DIRREM")}});
    dealings("Dividend paid", {{"HC", dividend * promoterPart(company) / 100 * .62},
                               {"KMP", dividend * .02},
                               {"IND", dividend * .01}});
}

} // namespace

void writeDetails(Tables& tables, const Subject& subject)
{
    const Company& company = subject.company;
    const Industry& industry = *company.industry;
    const auto& periods = subject.summary.years;
    for (std::size_t i = 0; i < subject.books.own.years.size(); ++i) {
        const Accounts& year = subject.books.own.years[i];
        const auto found = std::find(periods.begin(), periods.end(), year.period);
        if (found == periods.end() || std::size_t(found - periods.begin()) >= detailedYears)
            continue;
        if (subject.books.group) {
            writeSubsidiaries(tables, subject, i);
            writeDeferredTax(tables, company, subject.books.group->years[i], "CONSOLDEFTAX");
        }
        writeDeferredTax(tables, company, year, "DEFTAX");
        writeInvestments(tables, subject, year);
        writeEnergy(tables, subject, year);
        writeRelatedParties(tables, subject, year);

        const double sales = year.figures.get("STO") - year.figures.get("EXD");
        if (industry.material > .3 && company.sales > 150 && sales > 0) {
            const double research = sales * (std::string(industry.word) == "Pharma" ? .07 : .008);
            tables["PFRD"]
                .set("CO_CODE", company.code)
                .set("YRC", year.period)
                .set("CAPITAL", cents(research * .3))
                .set("RECURRING", cents(research * .7))
                .set("PERCENTAGE", research / sales * 100)
                .insert();
        }
        if (industry.exports > 0) {
            const double goods = industry.material > .1 ? .96 : .02;
            tables["IMPEXP"]
                .set("CO_CODE", company.code)
                .set("YRC", year.period)
                .set("EXPGOODS", cents(sales * industry.exports * goods))
                .set("EXPOTHER", cents(sales * industry.exports * (1 - goods)))
                .set("IMPGOODS", cents(year.figures.get("RMC") * .08))
                .set("IMPOTHER", cents(sales * industry.exports * .4))
                .insert();
        }
    }
}
