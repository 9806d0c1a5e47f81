/*
 * Fills the tables that other rows refer to by code: industries, houses, places, banks, ratings,
 * products and the like, and holds the list of market indices. Tables named in the given set are
 * left alone, so each block asks first whether its table is missing. Many codes are not stored
 * anywhere but follow from the position in a shared list, and the rows of companies compute them
 * in the same way; the two sides must change together. Rows for indices are added by hand, since
 * these are kept like companies.
 */
#include "rows/reference_rows.h"

#include <map>

namespace {

// The sector is a template argument so that each instance is a plain function of a company, like
// the other tests in the index table. Wrapping it in string_view compares the characters, not the
// addresses.
template <const char* sector>
bool inSector(const Company& company)
{
    return company.industry->sector == std::string_view(sector);
}

template <const char* branch>
bool inBranch(const Company& company)
{
    return company.industry->branch == std::string_view(branch);
}

// These are named arrays because a string literal cannot be a template argument. The texts must
// match those of the industries to the letter, or the index finds no members.
constexpr char technology[] = "Technology";
constexpr char food[] = "Agriculture & Food";
constexpr char capitalGoods[] = "Capital Goods";
constexpr char healthcare[] = "Healthcare";
constexpr char banks[] = "Banks";
constexpr char automobile[] = "Automobile";
constexpr char energy[] = "Energy";
constexpr char metals[] = "Metals & Mining";
constexpr char infrastructure[] = "Infrastructure";
constexpr char finance[] = "Finance";
constexpr char services[] = "Services";

// For the index that takes in the whole market.
bool everyone(const Company&)
{
    return true;
}

// Serves both BSE_SENSEX and NSE_NIFTY, so the two have the same candidates.
bool leading(const Company& company)
{
    return company.inSensex;
}

bool large(const Company& company)
{
    return company.shareGroup == "A";
}

bool middling(const Company& company)
{
    return company.shareGroup == "B1";
}

// Goes by the code of the house, not by its name or the industry.
bool publicSector(const Company& company)
{
    return company.house->code == "PSUC";
}

// The last entry of each line decides which companies belong to the index. The codes stand in the
// place of company codes in INDEXMAS, so they must not collide with those of companies.
constexpr MarketIndex indices[] = {
    {20558, "BSE_SENSEX", "BSE_SENSEX", false, 25340, leading},
    {21559, "BSE_200", "BSE_200", false, 3200, large},
    {21555, "BSE_CAPITAL_GOODS", nullptr, false, 12700, inSector<capitalGoods>},
    {21554, "BSE_FMCG", nullptr, false, 7600, inSector<food>},
    {21557, "BSE_HEALTHCARE", nullptr, false, 15100, inSector<healthcare>},
    {21553, "BSE_IT", nullptr, false, 11200, inSector<technology>},
    {21961, "BSE_PSU", nullptr, false, 6100, publicSector},
    {20559, "NSE_NIFTY", "NSE_NIFTY", true, 7735, leading},
    {26753, "NSE", "NSE", true, 6420, everyone},
    {27176, "NSE_MIDCAP", nullptr, true, 12600, middling},
    {22115, "NSE_BANK", nullptr, true, 16100, inBranch<banks>},
    {22116, "NSE_IT", nullptr, true, 11300, inSector<technology>},
    {26768, "NSE_AUTO", nullptr, true, 8300, inSector<automobile>},
    {26771, "NSE_ENERGY", nullptr, true, 8100, inSector<energy>},
    {26769, "NSE_METAL", nullptr, true, 1900, inSector<metals>},
    {24484, "NSE_INFRA", nullptr, true, 2500, inSector<infrastructure>},
    {22113, "NSE_FINANCE", nullptr, true, 6300, inSector<finance>},
    {22114, "NSE_SERVICES", nullptr, true, 9700, inSector<services>},
};

} // namespace

// The span looks into a static array, so callers may keep it as long as the program runs.
std::span<const MarketIndex> marketIndices()
{
    return indices;
}

void writeReferences(Database& database, const Companies& companies, const std::set<std::string>& given)
{
    const auto missing = [&](const char* table) { return !given.contains(table); };

    if (missing("INDUSTRY")) {
        std::map<std::string, int> sectors;
        std::map<std::string, int> branches;
        // Levels 2 and 3 draw from this one map, so a code is not used for two different names on
        // these levels.
        std::map<std::string, int> sections; // and their parts
        std::map<std::string, int> members;
        // Counted in a pass of its own, because the first row of a branch already has to say
        // whether the branch has more than one industry.
        for (const Industry& one : industries())
            ++members[std::string(one.sector) + one.branch];
        Table table(database, "INDUSTRY");
        for (const Industry& one : industries()) {
            // Sector and branch together are the key, so a branch name that occurs in two sectors
            // gets two codes.
            const std::string branch = std::string(one.sector) + one.branch;
            // Codes count up from 1 in order of first appearance. The size is read before the
            // insertion, so the first name gets 0 + 1; for a known name try_emplace changes
            // nothing and returns the old code.
            const int sectorCode = sectors.try_emplace(one.sector, int(sectors.size()) + 1).first->second;
            const int branchCode = branches.try_emplace(branch, int(branches.size()) + 1).first->second;
            table.set("OLD_CODE", one.code)
                .set("NEW_CODE", one.group)
                .set("OLDSNAME", one.shortName)
                .set("OLDLNAME", one.longName);
            table.set("CODEL0", sectorCode)
                .set("LEVEL_0", one.sector)
                .set("CODEL1", branchCode)
                .set("LEVEL_1", one.branch)
                .set("LEVEL2CHECK", members[branch] > 1 ? "T" : "F");
            // An industry that is not divided stands for itself on the levels below.
            const auto setLevel = [&](const std::string& level, const std::string& name) {
                // An empty name means not divided: the group number then serves as the code and
                // the short name as the text. Otherwise names are numbered from 901 on. Level "2"
                // fills CODEL2 and LEVEL_2, and LEVEL3CHECK, which tells whether this level is
                // divided.
                const bool isDivided = !name.empty();
                const int code = isDivided
                                     ? sections.try_emplace(name, 901 + int(sections.size())).first->second
                                     : std::stoi(one.group);
                table.set("CODEL" + level, code).set("LEVEL_" + level, isDivided ? name : one.shortName);
                table.set("LEVEL" + std::to_string(std::stoi(level) + 1) + "CHECK", isDivided ? "T" : "F");
            };
            setLevel("2", one.section);
            setLevel("3", one.subsection);
            table.set("LEVEL_4", one.longName).insert();
        }
        // The indices form an industry of their own, with 99 as the code of both upper levels.
        // Levels 2 and 3 are not set here.
        table.set("OLD_CODE", "00000411")
            .set("NEW_CODE", "411")
            .set("OLDSNAME", "Indices")
            .set("OLDLNAME", "Market Indices");
        table.set("CODEL0", 99)
            .set("LEVEL_0", "Indices")
            .set("CODEL1", 99)
            .set("LEVEL_1", "Indices")
            .set("LEVEL2CHECK", "F");
        table.set("LEVEL_4", "Market Indices").insert();
    }
    if (missing("INDMAS")) {
        Table table(database, "INDMAS");
        // The code is the group, the same value as NEW_CODE in INDUSTRY. Only banks are told
        // apart; other kinds count as general.
        for (const Industry& one : industries())
            table.set("IND_CODE", one.group)
                .set("DISP_TYPE", one.kind == Industry::Kind::Bank ? "BANK" : "GEN")
                .set("SECTOR", "T")
                .insert();
    }
    if (missing("HOUSE")) {
        // Counted first for the same reason as the branches: the check column needs the full
        // number of houses in a subgroup from its first row on.
        std::map<int, int> members;
        for (const House& house : companies.houses())
            ++members[house.subgroup];
        Table table(database, "HOUSE");
        for (const House& house : companies.houses())
            table.set("GRPCODE", house.group)
                .set("GROUP", house.groupName)
                .set("GRPCODE1", house.subgroup)
                .set("GROUP1", house.subgroupName)
                .set("GROUP2CHECK", members[house.subgroup] > 1 ? "T" : "F")
                .set("HOUSE", house.code)
                .set("HSE_NAME", house.name)
                .insert();
        // The house of the indices, with a group and subgroup of its own. Its code is IDX.
        table.set("GRPCODE", 9)
            .set("GROUP", "Indices")
            .set("GRPCODE1", 91)
            .set("GROUP1", "Indices")
            .set("GROUP2CHECK", "F");
        table.set("HOUSE", "IDX").set("HSE_NAME", "Market Indices").insert();
    }
    if (missing("HOUSEMAS")) {
        Table table(database, "HOUSEMAS");
        for (const House& house : companies.houses())
            table.set("HSE_CODE", house.code).set("HSE_NAME", house.name).insert();
    }
    if (missing("STEXMAS")) {
        Table table(database, "STEXMAS");
        const std::pair<int, const char*> exchanges[] = {
            {1, "Bombay Stock Exchange"},   {2, "Ahmedabad Stock Exchange"}, {3, "Bangalore Stock Exchange"},
            {5, "Calcutta Stock Exchange"}, {7, "Hyderabad Stock Exchange"}, {9, "Delhi Stock Exchange"},
            {14, "Madras Stock Exchange"},  {23, "National Stock Exchange"}};
        for (const auto& [code, name] : exchanges)
            table.set("STK_CODE", code).set("STK_NAME", name).insert();
    }
    if (missing("REGION")) {
        Table table(database, "REGION");
        // Several places can lie in one state, which still gets one row. Its region is that of the
        // first place, so places of one state should agree on it.
        std::set<std::string> states;
        for (const Place& place : places())
            if (states.insert(place.stateCode).second)
                table.set("CODE1", place.regionCode)
                    .set("LEVEL1", place.region)
                    .set("CODE2", place.stateCode)
                    .set("LEVEL2", place.state)
                    .insert();
    }
    // Written together or not at all: pins refer to districts by the numbers made up here, which
    // would not fit a district table from elsewhere.
    if (missing("DBDDISTM") && missing("DBDPINM")) {
        Table districts(database, "DBDDISTM");
        Table pins(database, "DBDPINM");
        int number = 100;
        for (const Place& place : places()) {
            // The number is raised before use, so the first place gets 0101 and the second 0102.
            const std::string code = "0" + std::to_string(++number);
            districts.set("DIST_CODE", code)
                .set("DIST_NAME", place.district)
                .set("ST_CODE", place.stateCode)
                .insert();
            // Each place covers 60 pins from its own on: a pin of 411001 gives 411001 to 411060.
            // Places whose pins lie closer together than that would yield the same pin twice.
            for (int pin = place.pin; pin < place.pin + 60; ++pin)
                pins.set("PIN_CODE", std::to_string(pin)).set("DIST_CODE", code).insert();
        }
    }
    if (missing("COMADTYP")) {
        Table table(database, "COMADTYP");
        const std::pair<const char*, const char*> kinds[] = {{"RGO", "Registered Office"},
                                                             {"HOF", "Head Office"},
                                                             {"PLN", "Plant"},
                                                             {"COR", "Corporate Office"},
                                                             {"BRN", "Branch"},
                                                             {"ADM", "Administrative Office"},
                                                             {"MKT", "Marketing Office"},
                                                             {"ROF", "Regional Office"},
                                                             {"SAL", "Sales Office"},
                                                             {"ZOF", "Zonal Office"},
                                                             {"DEV", "Development Centre"},
                                                             {"STP", "Software Technology Park"},
                                                             {"OTH", "Other Office"}};
        for (const auto& [kind, text] : kinds)
            table.set("TYPE", kind).set("DETAIL", text).insert();
    }
    if (missing("INDEXMAS")) {
        Table table(database, "INDEXMAS");
        // Indices without the flag get no row. The names listed after them are written with
        // company code 0.
        for (const MarketIndex& index : marketIndices())
            if (index.flag)
                table.set("INDEX_NAME", index.name).set("CO_CODE", index.code).insert();
        for (const char* name :
             {"BSE_100", "BSE_500", "BSE - A GROUP", "BSE - B1 GROUP", "BSE - B2 GROUP", "BSE - Z GROUP"})
            table.set("INDEX_NAME", name).set("CO_CODE", 0).insert();
    }

    // Writes a small table whose values are all text. Values go in by position, so each row must
    // follow the order of the columns and must not be longer than them.
    const auto list = [&](const std::string& name, const std::vector<std::string>& columns,
                          const std::vector<std::vector<std::string>>& rows) {
        if (given.contains(name))
            return;
        Table table(database, name, columns);
        for (const std::vector<std::string>& row : rows) {
            for (std::size_t i = 0; i < row.size(); ++i)
                table.set(int(i), row[i]);
            table.insert();
        }
    };
    list("MARK", {"MARKCODE", "MARKNAME", "SHORTNAME", "MARKFLAG"},
         {{"1", "BOOK CLOSURE", "BC", "F"},
          {"2", "RECORD DATE", "RD", "F"},
          {"4", "BOARD MEETING", "BM", "F"},
          {"12", "EX DIVIDEND", "XD", "F"},
          {"14", "EX RIGHTS", "XR", "F"},
          {"15", "EX BONUS", "XB", "F"},
          {"17", "RIGHTS", "RI", "F"},
          {"18", "BONUS", "BO", "F"},
          {"39", "SPLIT", "SP", "F"},
          {"43", "EXTRAORDINARY GENERAL MEETING", "EGM", "F"},
          {"45", "ANNUAL GENERAL MEETING", "AGM", "F"}});
    list("ANCMTNEW", {"ANC_CODE", "ANC_NAME"},
         {{"1", "Board Meeting"}, {"2", "Shareholders' Meeting"}, {"3", "Corporate Action"}});
    list("PUBMASTER", {"PUBCODE", "PUBNAME", "ACT_PUBNAME", "SPUBNAME", "COPYRIGHT", "PUBTYPE"},
         {{"A", "Daily Papers", "Dailies", "Dailies", "", "D"},
          {"AL", "The Deccan Ledger", "Deccan Ledger", "DL", "Copyright [YYYY] The Deccan Ledger", "D"},
          {"AB", "Bazaar Morning", "Bazaar Morning", "BM", "Copyright [YYYY] Bazaar Morning", "D"},
          {"B", "Weeklies and Monthlies", "Periodicals", "Periodicals", "", "D"},
          {"BU", "Udyog Weekly", "Udyog Weekly", "UW", "Copyright [YYYY] Udyog Weekly", "D"},
          {"BN", "Nivesh Monthly", "Nivesh Monthly", "NM", "Copyright [YYYY] Nivesh Monthly", "M"},
          {"C", "Wire Services", "Wires", "Wires", "", "D"},
          {"CW", "Coastline Wire", "Coastline Wire", "CW", "Copyright [YYYY] Coastline Wire", "D"}});
    list("REPORTTYPE", {"REP_TYPE", "REP_NAME"},
         {{"13", "SECTOR OUTLOOK"}, {"14", "NEWS"}, {"15", "SECTOR TREND"}, {"17", "COMMODITY TREND"}});
    list("INSTRUMENT", {"SECTYPECOD", "SECTYPE"},
         {{"LTL", "Long Term Loans"},
          {"NCD", "Non-Convertible Debentures"},
          {"CP", "Commercial Paper"},
          {"FD", "Fixed Deposits"}});

    std::vector<std::vector<std::string>> grades;
    const char* const notes[] = {"Highest safety",  "High safety",       "Adequate safety",
                                 "Moderate safety", "Inadequate safety", "High risk"};
    // A code is the agency times 100 plus the grade, which is how ProfileRows::writeRatings
    // computes it. 203 is the second agency's fourth grade, S-BBB, with moderate safety. Another
    // number of grades or agencies has to be matched there.
    for (int agency = 1; agency <= 2; ++agency)
        for (int grade = 0; grade < 6; ++grade) {
            const char* const letters[] = {"AAA", "AA", "A", "BBB", "BB", "C"};
            grades.push_back({std::to_string(agency * 100 + grade),
                              (agency == 1 ? "P" : "S-") + std::string(letters[grade]),
                              agency == 1 ? "Parakh Ratings" : "Sthirata Credit Research", notes[grade]});
        }
    list("RATINGMASTER", {"RATINGCODE", "RATING", "RATINGBY", "NOTES"}, grades);

    // Numbers the names from 100 in list order, as the size is read before the row is added: the
    // first bank is B100. The partner rows count the same way, so their codes lead to these names.
    const auto numbered = [](char letter, std::span<const char* const> names) {
        std::vector<std::vector<std::string>> rows;
        for (const char* name : names)
            rows.push_back({letter + std::to_string(100 + rows.size()), name});
        return rows;
    };
    list("BANKMAS", {"BNK_CODE", "BNK_NAME"}, numbered('B', bankers()));
    list("CTRYMAS", {"CTRY_CODE", "CTRY_NAME"}, numbered('C', countries()));
    std::vector<std::vector<std::string>> offices;
    // Offices are spread over every third place: the first registrar sits in place 0, the next in
    // 3, then 6. The list of places must be long enough for that. Both code columns get the same
    // value, as they do in REGISTRAR.
    for (const std::vector<std::string>& row : numbered('R', registrars())) {
        const Place& place = places()[offices.size() * 3];
        offices.push_back({row[0], row[0], row[1], "Registry House", "Station Road",
                           std::string(place.city) + " - " + std::to_string(place.pin),
                           std::string(place.dialling) + "-24000000"});
    }
    list("REGMAS", {"REG_CODE", "RCODE", "REG_NAME", "REG_ADD1", "REG_ADD2", "REG_ADD3", "REG_TEL"}, offices);

    list("PFUM", {"UOM", "NAME"},
         {{"KWH", "Kilowatt hours"},
          {"MT", "Tonnes"},
          {"KL", "Kilolitres"},
          {"KG", "Kilograms"},
          {"LTR", "Litres"}});
    list("PFMAS", {"CODE", "NAME", "TYPE"},
         {{"1", "Electricity - Purchased", "B"}, {"2", "Coal", "B"}, {"3", "Furnace Oil", "B"}});

    // Keyed by code, so a product that one industry makes and another uses comes once. emplace
    // keeps the first name found for a code, and the map hands the rows out sorted by code.
    std::map<std::string, std::string> products;
    for (const Industry& one : industries()) {
        for (const Product& product : one.products)
            products.emplace(product.code, product.name);
        for (const Product& product : one.materials)
            products.emplace(product.code, product.name);
    }
    // Products that are told apart for one company appear in FINPROD and RAWPROD under their own
    // codes, so they need names here too.
    for (const ProductPart& part : separateProducts())
        products.emplace(part.product.code, part.product.name);
    std::vector<std::vector<std::string>> productRows;
    for (const auto& [code, name] : products)
        productRows.push_back({code, name});
    list("PRODMAS", {"PRCODEN", "PRNAME"}, productRows);
}
