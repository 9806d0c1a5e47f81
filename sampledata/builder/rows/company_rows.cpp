/*
 * Writes a company's identity, background, listings and addresses over several tables, which share
 * the company code as key. Each company draws from its own random stream, so its details don't
 * depend on which others are written. Within a company the order of draws matters: a new one in
 * between changes everything drawn later. The registered office is drawn once and used for both
 * the background and the address list, so that the two agree.
 */
#include "rows/company_rows.h"

#include <map>
#include <set>

namespace {

// Always twelve characters, since the two sums stay within 1000 to 9999 and 10 to 99. Code 53
// gives 1053 and 63, and so INE105Z01633.
std::string isin(const Company& company)
{
    const std::string digits = std::to_string(1000 + company.code % 9000);
    return "INE" + digits.substr(0, 3) + "Z01" + std::to_string(10 + company.code % 90) + digits.substr(3);
}

// Day, month and year with leading zeros: 5 March 2004 becomes 05/03/2004.
std::string dayText(Date day)
{
    const std::chrono::year_month_day parts(day);
    const auto two = [](unsigned value) { return (value < 10 ? "0" : "") + std::to_string(value); };
    return two(unsigned(parts.day())) + "/" + two(unsigned(parts.month())) + "/" +
           std::to_string(int(parts.year()));
}

// Where older companies are listed besides; 0: the region has none.
int regionalExchange(const Place& place)
{
    constexpr std::pair<std::string_view, int> exchanges[] = {
        {"GJ", 2}, {"KA", 3}, {"WB", 5}, {"DL", 9}, {"TN", 14}};
    for (const auto& [state, exchange] : exchanges)
        if (place.stateCode == state)
            return exchange;
    return 0;
}

Address addressIn(const Place& place, Random& random)
{
    // The braces fix the order of the draws from left to right, which the arguments of a function
    // call would not.
    return {streetAddress(random), areaName(random), std::to_string(place.pin + random.below(60)),
            std::string(place.dialling) + "-" + std::to_string(20000000 + random.below(60000000))};
}

} // namespace

CompanyRows::CompanyRows(Tables& tables)
    : master(tables["MASTER"]), background(tables["COMPDATA"]), further(tables["NEWCOMPDATA"]),
      industryCodes(tables["INDCDATA"]), addresses(tables["COMAD"]), listings(tables["LISTINGS"]),
      locations(tables["LOCATION"])
{
}

// Adds the offices, plants and branches, with special cases for a few company codes. The
// registered address is handed in, while the others are drawn here.
void CompanyRows::writeAddresses(const Company& company, const Address& registered, Random& random)
{
    std::set<std::string> states;
    std::map<std::string, int> numbers;
    // SERIALNO counts separately for each kind of address, so a second RGO gets 2. A state enters
    // the locations only with its first address, however many follow there.
    const auto write = [&](const std::string& kind, const Place& place, const Address& address) {
        addresses.set("CO_CODE", company.code).set("TYPE", kind).set("SERIALNO", ++numbers[kind]);
        if (!address.street.empty())
            addresses.set("ADD1", address.street);
        addresses.set("ADD2", address.area).set("CITY", place.city);
        addresses.set("PIN", address.pin).set("ST_CODE", place.stateCode).set("TEL1", address.telephone);
        addresses.insert();
        if (states.insert(place.stateCode).second)
            locations.set("CO_CODE", company.code).set("LOCN_STATE", place.stateCode).insert();
    };
    const auto writePlant = [&](const Place& place) {
        Address address = addressIn(place, random);
        address.street = "Plot " + std::to_string(1 + random.below(90));
        // The street and pin are cleared after they were drawn, so the exception doesn't shift
        // later draws.
        if (company.code == 53) {
            address.street.clear();
            address.pin = "0";
        }
        write("PLN", place, address);
    };

    // Company 47 has no registered office in this table, though its background still tells one.
    if (company.code != 47)
        write("RGO", *company.place, registered);
    for (const char* kind : {"HOF", "COR"})
        write(kind, *company.place, addressIn(*company.place, random));
    // Industries that use little material get no plant.
    if (company.industry->material >= .1)
        writePlant(random.pick(places()));
    // Gives this company a second registered office.
    if (company.code == 11)
        write("RGO", places()[1], addressIn(places()[1], random));
    if (company.code != 6)
        return;
    // Places 4, 8 and 12 get plants and 5 and 10 branches, so the list needs at least 13 places.
    for (int i = 1; i < 4; ++i)
        writePlant(places()[std::size_t(i) * 4]);
    for (int i = 1; i < 3; ++i)
        write("BRN", places()[std::size_t(i) * 5], addressIn(places()[std::size_t(i) * 5], random));
}

void CompanyRows::write(const Company& company, const Summary& summary, std::uint64_t seed)
{
    Random random(seed, std::uint64_t(company.code) * 64 + 4);
    const Industry& industry = *company.industry;
    // The furthest possible date asks for the face value after all changes.
    const double faceValue = capitalAt(company, 0, Date::max()).faceValue;

    // Each name stands between plus signs, so a search for one with its signs finds only whole
    // names.
    std::string names = "+" + company.name + "+" + company.longName + "+";
    if (!company.formerName.empty())
        names += company.formerName + "+";
    master.set("CO_CODE", company.code)
        .set("CO_NAME", company.name)
        .set("LNAME", company.longName)
        .set("SC_NAME", company.shortName);
    master.set("ALIASMEMO", names).set("FV", faceValue);
    master.set("OIND_CODE", industry.code)
        .set("IND_CODE", industry.code)
        .set("IND_S_NAME", industry.shortName);
    master.set("IND_L_NAME", industry.longName).set("SECT_NAME", industry.sector);
    // The house is read only for companies that name it; the others leave these columns unset.
    if (company.namesHouse)
        master.set("HSE_CODE", company.house->code)
            .set("HSE_S_NAME", company.house->name)
            .set("HSE_L_NAME", company.house->name);
    if (company.listedCompany())
        master.set("ISIN", isin(company));
    if (company.onBse) {
        master.set("SC_CODE", company.scripCode).set("SC_GROUP", company.shareGroup);
        master.set("QX_SYMBOL", company.scripCode)
            .set("BLOOM_BSE", company.scripCode + " IB")
            .set("RTERS_BSE", company.scripCode + ".BO");
        const bool large = company.shareGroup == "A";
        master.set("BSE_SENSEX", company.inSensex ? "Y" : "N")
            .set("BSE_100", large ? "Y" : "N")
            .set("BSE_200", large ? "Y" : "N");
        // The widest index also takes in group B1, while the two narrower ones hold group A alone.
        master.set("BSE_500", large || company.shareGroup == "B1" ? "Y" : "N");
    }
    // A company on both exchanges has QX_SYMBOL set a second time here, after its scrip code, so
    // the order of the two blocks matters.
    if (company.onNse) {
        master.set("SYMBOL", company.symbol)
            .set("QX_SYMBOL", company.symbol)
            .set("BLOOM_NSE", company.symbol + " IS");
        master.set("RTERS_NSE", company.symbol + ".NS")
            .set("NSE", "Y")
            .set("NSE_NIFTY", company.inSensex ? "Y" : "N");
    }
    master.insert();

    const Date meeting = generalMeetingOf(company, summary.years.front());
    const std::string secretary = personName(random);
    const std::string chairman = personName(chairmanOf(company));
    const Address office = addressIn(*company.place, random);
    // Keeps letters and digits in lower case: "Abc & Co." becomes "abcco". The casts are needed
    // because isalnum and tolower are undefined for negative values.
    std::string site;
    for (const char letter : company.shortName)
        if (std::isalnum(static_cast<unsigned char>(letter)))
            site += char(std::tolower(static_cast<unsigned char>(letter)));

    // IND_CODE holds the industry's group here, but its own code in the master table.
    background.set("CO_CODE", company.code).set("CO_LNAME", company.longName).set("IND_CODE", industry.group);
    background.set("FV", faceValue);
    if (company.namesHouse)
        background.set("HSE_CODE", company.house->code);
    background.set("YRC_MTH", (company.yearEnd < 10 ? "0" : "") + std::to_string(company.yearEnd));
    background.set("AUDITOR", auditorOf(company))
        .set("CHAIRMAN", chairman)
        .set("CO_SEC", secretary)
        .set("AGM_DT", meeting);
    background.set("BC_DT", dayText(meeting - std::chrono::days(7)) + " to " + dayText(meeting));
    // Days end at 28, so that the day exists in every month.
    const Date founded =
        date(company.founded, 1 + unsigned(random.below(12)), 1 + unsigned(random.below(28)));
    background.set("INC_DT", std::to_string(company.founded)).set("INCORP_DT", dayText(founded));
    // Business starts at least 60 days after the founding.
    background.set("COM_DT", dayText(founded + std::chrono::days(60 + random.below(400))));
    background.set("REGADD1", office.street)
        .set("REGADD2", office.area)
        .set("REGDIST", company.place->city)
        .set("REGSTATE", company.place->state);
    background.set("REGPIN", office.pin).set("TEL1", office.telephone).set("FAX1", office.telephone);
    // Addresses under .example belong to nobody.
    background.set("EMAIL", "investors@" + site + ".example");
    if (company.sales > 100)
        background.set("INTERNET", "www." + site + ".example");
    background.insert();

    further.set("CO_CODE", company.code).set("CO_LNAME", company.longName).set("CO_SNAME", company.shortName);
    if (!company.formerName.empty())
        further.set("CO_OLDNAME", company.formerName);
    further.set("LISTING_INFO", company.listedCompany() ? "T" : "F");
    if (company.parent)
        further.set("PARENT_CODE", company.parent);
    further.set("DISP_TYPE", industry.kind == Industry::Kind::Bank ? "BANK" : "GEN")
        .set("AGM_DATE", meeting)
        .insert();

    industryCodes.set("CO_CODE", company.code)
        .set("NEW335", industry.code)
        .set("NEW109", industry.group)
        .insert();
    if (company.onBse)
        listings.set("CO_CODE", company.code).set("ST_CODE", 1).insert();
    if (company.onNse)
        listings.set("CO_CODE", company.code).set("ST_CODE", 23).insert();
    // Company 71 is on six further exchanges. Any other gets at most one, that of its state, and
    // only if it is on the BSE and was founded before 1995.
    if (company.code == 71)
        for (const int exchange : {2, 3, 5, 7, 9, 14})
            listings.set("CO_CODE", company.code).set("ST_CODE", exchange).insert();
    else if (const int exchange = regionalExchange(*company.place);
             exchange && company.onBse && company.founded < 1995)
        listings.set("CO_CODE", company.code).set("ST_CODE", exchange).insert();
    writeAddresses(company, office, random);
}

// An index has no long or short form, so its one name fills all name columns. The house code IDX
// sets it apart from companies.
void CompanyRows::writeIndex(int code, const std::string& name)
{
    master.set("CO_CODE", code)
        .set("CO_NAME", name)
        .set("LNAME", name)
        .set("SC_NAME", name)
        .set("ALIASMEMO", "+" + name + "+");
    master.set("SYMBOL", name)
        .set("OIND_CODE", "00000411")
        .set("IND_CODE", "00000411")
        .set("HSE_CODE", "IDX")
        .insert();
}
