/*
 * Writes the registrar, banker, collaborator and merger rows of one company. One random stream
 * serves the whole call, so its draws depend on their order: registrar, first banker, then
 * collaborator; a new draw in between changes what follows. Codes are a letter and 100 plus the
 * position in a shared list, the numbering that the reference tables use too. Company 6 gets the
 * two fixed lists below instead of made-up collaborators.
 */
#include "rows/partner_rows.h"

#include <algorithm>
#include <array>

namespace {

struct Collaborator
{
    const char* name;
    const char* country;
    double shares; // per cent
    const char* help;
};
constexpr std::array collaborators = {
    Collaborator{"Rheinau Schaltanlagen GmbH", "Germany", .8, ""},
    Collaborator{"Elbtal Isolatoren AG", "Germany", .3, ""},
    Collaborator{"Sagami Denki Co Ltd", "Japan", 0, "Gas-insulated switchgear up to 400 kV"},
    Collaborator{"Halden Kraftteknik AB", "Sweden", 0, "Windings for large transformers"},
    Collaborator{"Officine Valdarno SpA", "Italy", 0, ""}};

struct Merger
{
    int yearsAgo;
    const char* target;
    const char* given; // shares or debentures
    const char* held;  // for so many shares
    double faceValue;
    double issuePrice;
    const char* interest;
    const char* security;
};
constexpr std::array mergers = {
    Merger{5, "Sahyagiri Relays Ltd", "3", "20", 10, 0, "", "Equity"},
    Merger{8, "Koyna Transformers Ltd", "1", "4", 10, 620, "", "Equity"},
    Merger{11, "Malabar Meters Ltd", "2", "15", 10, 385, "", "Equity"},
    Merger{14, "Panchavati Insulators Ltd", "1", "25", 1000, 1000, "9.5%", "Debenture"}};

// The third country in the list becomes C102. The name must be in the list: for another one
// std::find returns the end, and the code would be one past the last country.
std::string countryCode(std::string_view name)
{
    const auto all = countries();
    return "C" + std::to_string(100 + (std::find(all.begin(), all.end(), name) - all.begin()));
}

void writeCollaborators(Tables& tables, const Company& company, Random& random)
{
    Table& row = tables["COLLABORATOR"];
    const auto write = [&](const std::string& name, const std::string& country, double shares,
                           std::string_view help) {
        row.set("CO_CODE", company.code).set("COLL_CTRY", country).set("COLL_NAME", name);
        row.set("PERC_SH", shares);
        if (!help.empty())
            row.set("TECH", help);
        row.insert();
    };
    // For a foreign house the random chance is not drawn at all, because the test below stops at
    // the first true operand.
    const bool foreign = company.house->code == "MNCA";
    if (company.code == 6) {
        for (const Collaborator& one : collaborators)
            write(one.name, countryCode(one.country), one.shares, one.help);
    } else if (foreign || random.chance(.08)) {
        const std::string country = "C" + std::to_string(100 + random.below(int(countries().size())));
        write(company.name.substr(0, company.name.find(' ')) +
                  (foreign ? " International Holdings BV" : " Technik GmbH"),
              country, foreign ? promoterPart(company) : 0,
              foreign ? "" : "Design and manufacturing know-how");
    }
}

void writeMergers(Tables& tables, const Company& company, int year)
{
    for (const Merger& merger : mergers) {
        // Counted back from the latest year: with 2014, a merger of 5 years ago has its record
        // date on 4 October 2009 and its allotment 42 days later, on 15 November.
        const Date record = date(year - merger.yearsAgo, 10, 4);
        Table& row = tables["AMALGNEW"];
        row.set("CO_CODE", company.code).set("SRDT", record).set("ALLOTDATE", record + std::chrono::days(42));
        row.set("ACQ_NAME", company.name).set("ACQ_RATIO", merger.given).set("TAR_RATIO", merger.held);
        row.set("ACQ_FV", merger.faceValue).set("TAR_NAME", merger.target).set("TAR_FV", 10);
        row.set("ACQ_INST", merger.security).set("TAR_INST", "Equity");
        // A price of 0 leaves both columns unset. Otherwise the premium is what exceeds the face
        // value: 620 - 10 = 610.
        if (merger.issuePrice > 0)
            row.set("ACQ_ISSPR", merger.issuePrice).set("PREMIUM", merger.issuePrice - merger.faceValue);
        if (*merger.interest)
            row.set("ACQ_INT", merger.interest);
        row.insert();
    }
}

} // namespace

void writePartners(Tables& tables, const Subject& subject)
{
    const Company& company = subject.company;
    Random random = subject.random(Profile + 2);
    const int chosen = random.below(int(registrars().size()));
    // Several agents take consecutive places in the list, wrapping at its end, so they differ as
    // long as the list has at least four.
    const int agents = !company.listedCompany() ? 0 : company.code == 71 ? 4 : 1;
    for (int i = 0; i < agents; ++i) {
        const std::string registrar = "R" + std::to_string(100 + (chosen + i) % int(registrars().size()));
        tables["REGISTRAR"]
            .set("CO_CODE", company.code)
            .set("RCODE", registrar)
            .set("REG_CODE", registrar)
            .insert();
    }
    const int first = random.below(int(bankers().size()));
    // One bank, and one more for each full 300 of sales up to three more: sales of 650 give 1 + 2
    // = 3. The banks lie three places apart in the list.
    for (int i = 0; i < 1 + std::min(3, int(company.sales / 300)); ++i)
        tables["BANKERS"]
            .set("CO_CODE", company.code)
            .set("BANK_CODE", "B" + std::to_string(100 + (first + i * 3) % int(bankers().size())))
            .insert();
    writeCollaborators(tables, company, random);
    if (company.code == 6)
        writeMergers(tables, company, subject.span.lastYear / 100);
}
