/*
 * Writes who runs a company, what it makes and from which materials, how its debt is rated and how
 * it came about. Each company passes through write() once, and each part draws from a random
 * stream of its own, so that a change to one does not disturb the others. Years come from the
 * subject's summary, latest first, and figures from its books. Periods are year and month in one
 * number, so dividing by 100 gives the year. Director codes are remembered across companies.
 */
#include "rows/profile_rows.h"

#include "model/accounts.h"

#include <algorithm>
#include <array>

namespace {

std::string directorCode(int person)
{
    return "D" + std::to_string(10000 + person);
}

std::string number(double value)
{
    std::string text = std::to_string(std::llround(value * 100));
    while (text.size() < 3)
        text.insert(text.begin(), '0');
    return text.insert(text.size() - 2, ".");
}

struct ProductValue
{
    Product product;
    double value;
};

// A product with its value, or the several that the company tells in its place.
std::vector<ProductValue> toldApart(const Company& company, int yearsBeforeLatest, const Product& product,
                                    double value)
{
    // The first entry holds what remains after the parts are taken out, so the entries together
    // still make up the value. Each part is a share of the full value, not of the remainder: 100
    // with parts of .3 and .2 gives 50, 30 and 20.
    std::vector<ProductValue> told = {{product, value}};
    for (const ProductPart& one : separateProducts()) {
        // In its pause year a part is not listed, and its value stays with the main product. A
        // pause of 0 means none, so it must not match the latest year, whose age is 0 too.
        const bool isPause = one.pause != 0 && one.pause == yearsBeforeLatest;
        if (company.code != ManyProducts || std::string_view(one.of) != product.name || isPause)
            continue;
        told.push_back({one.product, cents(value * one.part)});
        told.front().value -= told.back().value;
    }
    return told;
}

} // namespace

void ProfileRows::write(const Subject& subject)
{
    writeBoards(subject);
    writeProducts(subject);
    writeRatings(subject);
    writeHistory(subject);
}

void ProfileRows::writeBoards(const Subject& subject)
{
    const Company& company = subject.company;
    Random random = subject.random(Profile);
    // Indexed by seat, with the chairman in seat 0. A board has five to nine members, so a larger
    // one needs more entries here.
    constexpr std::array offices = {"Chairman",         "Managing Director",    "Whole-time Director",
                                    "Director",         "Independent Director", "Independent Director",
                                    "Nominee Director", "Independent Director", "Director"};
    std::vector<int> board = {chairmanOf(company)};
    const std::size_t size = 5 + std::size_t(random.below(5));
    // Draws again when a person already sits on the board. This ends only if there are at least as
    // many people as seats.
    while (board.size() < size) {
        const int person = random.below(personCount());
        if (std::find(board.begin(), board.end(), person) == board.end())
            board.push_back(person);
    }
    for (const int person : board) {
        // A person may sit on several boards but gets one master row, on first appearance;
        // insert() tells whether the code is new.
        if (directors.insert(person).second)
            tables["DBDDIRMA"]
                .set("DIR_CODE", directorCode(person))
                .set("DIR_NAME", personName(person))
                .insert();
        tables["DIRHOLD"].set("CO_CODE", company.code).set("DIR_CODE", directorCode(person)).insert();
    }

    const int latest = subject.summary.years.front() / 100;
    // This row is filled over the three passes below and inserted once after them, while BOARDNEW
    // gets a row for each seat and year.
    Table& years = tables["LATBOARD"];
    years.set("CO_CODE", company.code);
    for (int i = 0; i < 3; ++i) {
        years.set(i == 0 ? "LATEST" : "LATEST" + std::to_string(i), latest - i);
        for (std::size_t seat = 0; seat < board.size(); ++seat) {
            // The last seat was filled a year ago.
            if (i > 0 && seat + 1 == board.size())
                continue;
            Table& row = tables["BOARDNEW"];
            row.set("CO_CODE", company.code).set("YEAR", latest - i).set("DIR_NAME", personName(board[seat]));
            row.set("DIR_DESG", offices[seat]);
            // Grows with sales up to a cap of 18, reached at sales of 29,800. Sales of 1000 give
            // the chairman .72; the next two seats get 83 and 66 per cent of that, the others 5
            // per cent. Each year back takes off 8 points of the latest pay.
            const double pay = std::min(18., company.sales * .0006 + .12) *
                               (seat < 3 ? 1 - .17 * double(seat) : .05) * (1 - .08 * i);
            const bool isPaid = std::string_view(offices[seat]) != "Nominee Director";
            row.set("DIR_REM", isPaid ? number(pay) : "Nil").insert();
        }
    }
    years.insert();

    for (const Period period : subject.summary.years) {
        // Subtracting 300 from a period goes back three years: with 201403 as the latest, periods
        // before 201103 have the earlier auditor.
        const bool isBeforeChange = company.code == 6 && period < subject.summary.years.front() - 300;
        writeAuditor(company, period, "Statutory Auditor",
                     isBeforeChange ? auditors()[4] : auditorOf(company));
        if (company.code == 6)
            writeAuditor(company, period, "Cost Auditor", auditors()[2]);
        // Matched by period, so a year of the summary without own accounts gets no head count.
        for (const Accounts& year : subject.books.own.years)
            if (year.period == period)
                tables["EMPLOYEE"]
                    .set("CO_CODE", company.code)
                    .set("YRC", period)
                    .set("EMPCOUNT", employeesOf(year))
                    .insert();
    }
}

// The code follows from the position of the name in auditors(), so the name must come from that
// list.
void ProfileRows::writeAuditor(const Company& company, Period period, const char* kind,
                               const std::string& name)
{
    const auto all = auditors();
    const auto number = std::find(all.begin(), all.end(), name) - all.begin();
    tables["DBDBGAUD"]
        .set("CO_CODE", company.code)
        .set("YRC", period)
        .set("YEAR", period / 100)
        .set("TYPE", kind)
        .set("AUD_CODE", "A" + std::to_string(100 + number))
        .set("AUD_NAME", name)
        .insert();
}

void ProfileRows::writeProducts(const Subject& subject)
{
    const Company& company = subject.company;
    const Industry& industry = *company.industry;
    Random random = subject.random(Profile + 1);
    const std::vector<double> shares = productParts(company);
    std::vector<double> parts;
    // Weights, not yet shares: they are divided by their sum further down. The first material
    // counts double, so equal draws for three materials give a half, a quarter and a quarter.
    for (std::size_t i = 0; i < industry.materials.size(); ++i)
        parts.push_back((i == 0 ? 2 : 1) * random.between(.6, 1.2));
    double used = 0;
    for (const double part : parts)
        used += part;

    // Appends a 1 to the group number: 411 would give 4111. The group must be numeric, or
    // std::stoi throws.
    const double nic = std::stoi(industry.group) * 10 + 1;
    tables["DBDCNIC"]
        .set("CO_CODE", company.code)
        .set("NIC_CODE", nic)
        .set("NAME", industry.longName)
        .insert();

    for (const Accounts& year : subject.books.own.years) {
        // The books may hold years that the summary does not; those are passed over.
        if (std::find(subject.summary.years.begin(), subject.summary.years.end(), year.period) ==
            subject.summary.years.end())
            continue;
        const double sales = year.figures.get("STO") - year.figures.get("EXD");
        // The percentages below divide by sales. Leaving here skips the materials of that year as
        // well.
        if (sales == 0)
            continue;
        // Dearer by a twentieth each year until the latest one.
        const double dearer = std::pow(1.05, (year.period - subject.summary.years.front()) / 100.);
        // Two years before the latest the age is 2, and the price factor above is 1.05 to the
        // power of -2, about .907.
        const int age = (subject.summary.years.front() - year.period) / 100;
        // Starts as the whole of sales and ends as the row for the others, so that the rows of a
        // year add up to sales.
        double left = sales;
        const auto product = [&](const std::string& code, const std::string& name, const std::string& unit,
                                 double value, double price) {
            Table& row = tables["FINPROD"];
            row.set("CO_CODE", company.code)
                .set("YRC", year.period)
                .set("YEAR", year.period / 100)
                .set("PRCODEN", code);
            row.set("PRNAME", name)
                .set("UOM", unit)
                .set("SALEVAL", cents(value))
                .set("PER_SALE", value / sales * 100);
            // Without a price there is no quantity, as for the others. Capacity runs from 1.34
            // times the quantity down to about 1.07 four years later, so it stays above
            // production, which is 1.008 times. Adding the product code to the year lets products
            // start the cycle in different years; the code must be numeric.
            if (price > 0) {
                // Plants are enlarged every five years, and fill up in between.
                const double room = 1.34 * std::pow(.945, (year.period / 100 + std::stoi(code)) % 5);
                // The factor 1e7 brings the value to the unit of the price: a value of 5 at a
                // price of 2500 in the latest year is 50,000,000 / 2500 = 20,000.
                const double quantity = std::floor(value * 1e7 / (price * dearer));
                row.set("SALEQTY", quantity)
                    .set("PRODN", std::floor(quantity * 1.008))
                    .set("INST", std::ceil(quantity * room));
            }
            row.insert();
        };
        // Shares and products go by the same index, so there must not be more shares than
        // products.
        for (std::size_t i = 0; i < shares.size(); ++i) {
            const double value = cents(sales * shares[i]);
            for (const auto& [one, part] : toldApart(company, age, industry.products[i], value))
                product(one.code, one.name, one.unit, part, one.price);
            // Takes off the whole value, since the rows told apart add up to it.
            left -= value;
        }
        if (!shares.empty())
            product("99999999", "Others", "Rs.", left, 0);

        for (std::size_t i = 0; i < parts.size(); ++i) {
            // Splits the year's material cost by weight. Without materials the sum of weights is
            // 0, but then this loop does not run.
            const double value = cents(year.figures.get("RMC") * parts[i] / used);
            for (const auto& [one, part] : toldApart(company, age, industry.materials[i], value)) {
                Table& row = tables["RAWPROD"];
                row.set("CO_CODE", company.code)
                    .set("YRC", year.period)
                    .set("YEAR", year.period / 100)
                    .set("PRCODEN", one.code);
                row.set("PRNAME", one.name).set("UOM", one.unit).set("VALUE", part);
                row.set("QTY", one.price > 0 ? std::floor(part * 1e7 / (one.price * dearer)) : 0).insert();
            }
        }
    }
}

void ProfileRows::writeRatings(const Subject& subject)
{
    const Company& company = subject.company;
    const Figures& year = subject.summary.latestYear;
    const Industry::Kind kind = company.industry->kind;
    // For a bank only SLOAN counts. Below 40 in all, the company has no ratings.
    const double debt = year.get("SLOAN") + (kind == Industry::Kind::Bank ? 0 : year.get("TOTOLOAN"));
    if (debt < 40)
        return;
    Random random = subject.random(Ratings);
    // The floor of 1 under the interest keeps a company with little or none from dividing by
    // almost nothing.
    const double cover = kind != Industry::Kind::General // whose business it is to pay interest
                             ? 7
                             : (year.get("GP") + year.get("INT")) / std::max(1., year.get("INT"));
    // The limits are exclusive: GP of 50 and interest of 10 make a cover of 6, which is grade 2,
    // not 1. The fixed 7 gives grade 1.
    const int grade = cover > 12 ? 0 : cover > 6 ? 1 : cover > 3 ? 2 : cover > 1.6 ? 3 : cover > .8 ? 4 : 5;
    const int agency = random.below(2);
    // Dates lie 40 to 339 days back plus a year for each step, so each rating is older than the
    // one before. The third is for debentures and one grade worse, but not beyond 5. The second
    // agency with grade 2 gives 202, 202 and 203, codes that RATINGMASTER must hold.
    for (int age = 0; age < 3; ++age)
        tables["RATINGDATA"]
            .set("CO_CODE", company.code)
            .set("RATDATE", subject.span.lastPrice - std::chrono::days(40 + random.below(300) + 365 * age))
            .set("SECTYPE", age == 2 ? "NCD" : "LTL")
            .set("RATINGCODE", 100 * (agency + 1) + std::min(5, grade + (age == 2 ? 1 : 0)))
            .set("RATINGBY", agency == 0 ? "Parakh Ratings" : "Sthirata Credit Research")
            .set("AMOUNT", std::floor(debt * .6))
            .insert();
}

void ProfileRows::writeHistory(const Subject& subject)
{
    const Company& company = subject.company;
    const std::string founded = std::to_string(company.founded);
    std::string text = company.longName + " was incorporated in " + founded + " at " + company.place->city +
                       ", " + company.place->state + "." +
                       (company.namesHouse ? " It belongs to " + company.house->name + "." : "") + "\n\n";
    // The first product counts as the main line and the second as the next; the rest are not
    // mentioned.
    if (!company.industry->products.empty()) {
        text += "The company's main line is " + std::string(company.industry->products.front().name);
        if (company.industry->products.size() > 1)
            text += ", followed by " + std::string(company.industry->products[1].name);
        text += ".\n\n";
    }
    // The name changed nine years before the last year: 201403 gives 2005.
    if (!company.formerName.empty())
        text += "It was known as " + company.formerName + " until " +
                std::to_string(subject.span.lastYear / 100 - 9) + ".\n\n";
    // Lines follow the order of the company's changes. The year comes from the period of the day,
    // and face values are cut to whole rupees.
    for (const CapitalChange& change : company.changes) {
        const std::string year = std::to_string(periodOf(change.day) / 100);
        text += change.kind == CapitalChange::Kind::Bonus
                    ? year + ": bonus shares in the ratio " + change.text + ".\n"
                    : year + ": shares of Rs " + std::to_string(int(change.oldFaceValue)) +
                          " divided into shares of Rs " + std::to_string(int(change.newFaceValue)) + ".\n";
    }
    tables["BIODATA"].set("CO_CODE", company.code).set("MEMO", text).insert();
}
