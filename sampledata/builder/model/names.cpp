/*
 * Supplies names, addresses and places for sample companies from fixed lists. familyName() and
 * personName() work out a name from a number alone, so a number has the same name in each run,
 * while streetAddress() and areaName() draw from the caller's Random and move it on. The lengths
 * of the lists enter both the counts and the arithmetic, so a word added or removed gives existing
 * numbers other names. The remaining functions hand out views of whole lists.
 */
#include "model/names.h"

#include <array>

namespace {

// clang-format off
constexpr std::array<Place, 22> placeList = {{
    {"Mumbai", "Mumbai", "Maharashtra", "MH", "West", 1, 400001, "022"},
    {"Pune", "Pune", "Maharashtra", "MH", "West", 1, 411001, "020"},
    {"Nagpur", "Nagpur", "Maharashtra", "MH", "West", 1, 440001, "0712"},
    {"Ahmedabad", "Ahmedabad", "Gujarat", "GJ", "West", 1, 380001, "079"},
    {"Vadodara", "Vadodara", "Gujarat", "GJ", "West", 1, 390001, "0265"},
    {"Surat", "Surat", "Gujarat", "GJ", "West", 1, 395001, "0261"},
    {"Kolkata", "Kolkata", "West Bengal", "WB", "East", 2, 700001, "033"},
    {"Durgapur", "Paschim Bardhaman", "West Bengal", "WB", "East", 2, 713201, "0343"},
    {"Jamshedpur", "East Singhbhum", "Jharkhand", "JH", "East", 2, 831001, "0657"},
    {"Bhubaneswar", "Khordha", "Odisha", "OR", "East", 2, 751001, "0674"},
    {"New Delhi", "New Delhi", "Delhi", "DL", "North", 3, 110001, "011"},
    {"Gurugram", "Gurugram", "Haryana", "HR", "North", 3, 122001, "0124"},
    {"Ludhiana", "Ludhiana", "Punjab", "PB", "North", 3, 141001, "0161"},
    {"Noida", "Gautam Buddha Nagar", "Uttar Pradesh", "UP", "North", 3, 201301, "0120"},
    {"Jaipur", "Jaipur", "Rajasthan", "RJ", "North", 3, 302001, "0141"},
    {"Indore", "Indore", "Madhya Pradesh", "MP", "Central", 4, 452001, "0731"},
    {"Chennai", "Chennai", "Tamil Nadu", "TN", "South", 5, 600001, "044"},
    {"Coimbatore", "Coimbatore", "Tamil Nadu", "TN", "South", 5, 641001, "0422"},
    {"Bengaluru", "Bengaluru Urban", "Karnataka", "KA", "South", 5, 560001, "080"},
    {"Hyderabad", "Hyderabad", "Telangana", "TG", "South", 5, 500001, "040"},
    {"Visakhapatnam", "Visakhapatnam", "Andhra Pradesh", "AP", "South", 5, 530001, "0891"},
    {"Kochi", "Ernakulam", "Kerala", "KL", "South", 5, 682001, "0484"},
}};
// clang-format on

constexpr std::array firstParts = {
    "Tara",  "Neela",  "Megha",  "Kanaka", "Rajata", "Vana",   "Giri",   "Indra",  "Surya", "Mani",   "Hema",
    "Ratna", "Dhana",  "Kirti",  "Udaya",  "Aruna",  "Amrita", "Bhanu",  "Chitra", "Divya", "Gandha", "Hari",
    "Jaya",  "Kalpa",  "Lalita", "Madhu",  "Nava",   "Prabha", "Rasa",   "Soma",   "Teja",  "Urja",   "Vajra",
    "Yasha", "Akasha", "Shubha", "Varuna", "Pushya", "Ekta",   "Rohita", "Padma"};
// With 41 first parts and 37 second ones there are 1517 names. Neither length may become a
// multiple of 619, the step in familyName(), and no word may come twice in its list, otherwise two
// numbers could share a name.
constexpr std::array secondParts = {
    "vanta",   "drisha", "dhwaja",  "manthan", "garbha", "kunda",   "lipi",    "yantra", "vriksha", "shikhar",
    "mandal",  "setuka", "bindra",  "patham",  "rekhan", "sarani",  "tarang",  "vihari", "kshetra", "namika",
    "durga",   "gopura", "mitrika", "nandika", "pravah", "rathika", "samudra", "valaya", "yojana",  "bhumika",
    "charika", "dhatri", "jivana",  "krama",   "malika", "niketan", "pallava"};
// These are the lowest digit of a number in personName(): the thirty numbers from a multiple of 30
// on differ in the given name alone and share initial and family name.
constexpr std::array givenNames = {
    "Arvind",  "Meenakshi", "Rohan",  "Sudha", "Vikram", "Anjali", "Harish", "Kavita",   "Nikhil", "Lakshmi",
    "Prakash", "Rukmini",   "Sanjay", "Usha",  "Farhan", "Zarine", "Thomas", "Gurpreet", "Dilip",  "Nandini",
    "Ashok",   "Shalini",   "Mohan",  "Padma", "Ramesh", "Deepa",  "Suresh", "Tara",     "Imran",  "Leela"};
constexpr std::array familyNames = {"Deshmukh", "Iyer",       "Banerjee", "Kulkarni",  "Mehta", "Nair",
                                    "Reddy",    "Chatterjee", "Gill",     "Joshi",     "Menon", "Pillai",
                                    "Rao",      "Saxena",     "Trivedi",  "Fernandes", "Khan",  "Mistry",
                                    "Bhat",     "Chawla",     "Dutta",    "Ghosh",     "Hegde", "Kapoor",
                                    "Lobo",     "Mathur",     "Naidu",    "Parekh",    "Sethi", "Varghese"};
constexpr std::array initials = {"A", "B", "C", "D", "G", "H", "J", "K", "M", "N", "P", "R", "S", "T", "V"};
constexpr std::array buildings = {"Udyog Bhavan", "Commerce Centre", "Trade Tower",      "Industry House",
                                  "Sagar Plaza",  "Business Park",   "Navrang Chambers", "Corporate Point",
                                  "Lotus Court",  "Vihar Complex"};
constexpr std::array areas = {"M G Road",    "Station Road",   "Industrial Estate", "Ring Road",
                              "Civil Lines", "Lake View Road", "Market Yard",       "Electronics City",
                              "Park Street", "Port Road"};

constexpr std::array auditorList = {
    "Deshpande Wadia & Co",  "Krishnan & Mascarenhas", "Basu Lahiri Associates", "P R Talwar & Sons",
    "Zaveri Contractor LLP", "Nambiar & Nambiar",      "Sinha Chowdhary & Co",   "Marfatia Bhagat LLP",
    "Gokhale Sabnis & Co",   "Ramanathan Venkat & Co", "D'Mello Pinto LLP",      "Ahluwalia Suri & Co"};
constexpr std::array registrarList = {"Sahayata Share Registry Ltd",    "Ankapatra Ledger Services Ltd",
                                      "Lekhani Registrars Pvt Ltd",     "Bhagidar Investor Services Ltd",
                                      "Patrika Corporate Services Ltd", "Suchana Registry Pvt Ltd"};
constexpr std::array bankerList = {
    "Neeladhvani Bank",      "National Bank of Konkan",  "Dakshina Gramin Bank",  "Malwa Union Bank",
    "Harbour & Orient Bank", "Bank of Saurashtra Coast", "Purvanchal State Bank", "Kaveri Mercantile Bank",
    "First Deccan Bank",     "Himavat Cooperative Bank"};
constexpr std::array countryList = {"Germany", "Japan", "United States", "United Kingdom", "Italy",
                                    "France",  "Korea", "Switzerland",   "Sweden",         "Singapore"};

} // namespace

std::span<const Place> places()
{
    // The list's length is written out as 22, so one entry more doesn't compile, and one less
    // leaves a last place of null pointers and zeroes. The span stays valid for the whole run, as
    // the list is static.
    return placeList;
}

int familyCount()
{
    return int(firstParts.size() * secondParts.size());
}

// Mixes the number into a place among all pairs, whose remainder by 41 chooses the first part and
// whose quotient the second. Number 0 becomes 7 and gives Indravanta; number 1 becomes 626 = 15 *
// 41 + 11 and gives Ratnasarani. From familyCount() on the names start again, but the number must
// not be negative, since the remainder would be too.
std::string familyName(int number)
{
    // The step has no factor in common with the count, so neighbours look different and none comes twice.
    const int mixed = int((long(number) * 619 + 7) % familyCount());
    return std::string(firstParts[std::size_t(mixed) % firstParts.size()]) +
           secondParts[std::size_t(mixed) / firstParts.size()];
}

int personCount()
{
    return int(givenNames.size() * initials.size() * familyNames.size());
}

// Reads the number as three digits of different bases. Number 1000 takes given name 10 and leaves
// 33, which gives initial 33 % 15 = 3 and family name 33 / 15 = 2. Unlike familyName() this
// doesn't start again: from 30 * 15 * 30 = 13500 on the last index would lie past the end, so
// callers must stay below personCount().
std::string personName(int number)
{
    const std::string given = givenNames[std::size_t(number) % givenNames.size()];
    const std::size_t rest = std::size_t(number) / givenNames.size();
    return given + " " + initials[rest % initials.size()] + " " + familyNames[rest / initials.size()];
}

std::span<const char* const> auditors()
{
    return auditorList;
}

std::span<const char* const> registrars()
{
    return registrarList;
}

std::span<const char* const> bankers()
{
    return bankerList;
}

std::span<const char* const> countries()
{
    return countryList;
}

std::string streetAddress(Random& random)
{
    // The number, 1 to 480, is drawn in a statement of its own. C++ leaves open which operand of +
    // is evaluated first, so in one expression compilers could differ in whether number or
    // building gets the first draw.
    const int number = 1 + random.below(480);
    return std::to_string(number) + ", " + random.pick(buildings);
}

std::string areaName(Random& random)
{
    // This uses up one draw, so moving the call changes what the same Random gives to later ones.
    return random.pick(areas);
}
