/*
 * Makes up readable texts about companies and industries and writes them as table rows, with
 * amounts taken from the company's figures. write() notes the first company it sees of each
 * industry group and then, for listed companies with a low code or a place in the Sensex, adds
 * yearly reports and dated articles. writeIndustries() has to come after the calls of write(),
 * because it points to the companies noted there. Articles and industry texts take their SNO from
 * one shared counter, so no two texts have the same number.
 */
#include "rows/text_rows.h"

#include <algorithm>
#include <array>

namespace {

std::string amount(double value)
{
    // The sign is dropped here and put back before "Rs", so that the comma loop meets digits only.
    const long long whole = std::llround(std::abs(value));
    std::string text = std::to_string(whole);
    // Groups digits the Indian way, the last three together and then pairs: 1234567 gets commas at
    // places 4 and 2 and becomes 12,34,567. Working from right to left keeps the places still to
    // come valid after an insertion.
    for (int place = int(text.size()) - 3; place > 0; place -= 2)
        text.insert(std::size_t(place), ",");
    return (value < 0 ? "-Rs " : "Rs ") + text + " crore";
}

std::string change(double now, double before)
{
    // With a zero or a loss in either year a percentage would have no meaning or divide by zero,
    // so the old amount is named instead.
    if (before <= 0 || now <= 0)
        return "against " + amount(before) + " in the year before";
    // 90 after 120 gives -25 and reads "down 25%". A small fall that rounds to 0 reads "up 0%".
    const long long percent = std::llround((now / before - 1) * 100);
    return std::string(percent >= 0 ? "up " : "down ") + std::to_string(std::abs(percent)) +
           "% over the year before";
}

std::string paragraphs(std::initializer_list<std::string> texts)
{
    std::string html;
    for (const std::string& text : texts)
        html += "<p>" + text + "</p>\n";
    return html;
}

// Makes a report of several printed pages.
std::string energyReport(int year)
{
    // Must start with April, as the test month < 9 below picks April to December by position.
    constexpr std::array months = {"Apr", "May", "Jun", "Jul", "Aug", "Sep",
                                   "Oct", "Nov", "Dec", "Jan", "Feb", "Mar"};
    std::string text = "\n\nAnnexure: Conservation of Energy\n\n"
                       "Power factor of all plants: before < 0.90, now > 0.98\n\n"
                       "Month          Power (thousand kWh)";
    // Seven years of twelve months, oldest first, give 84 lines. Years end in March, so April to
    // December carry the calendar year before: for 2020 the last twelve lines run from Apr 2019 to
    // Mar 2020. The values go from 2260 in the first line to 1775 in the last.
    for (int before = 6; before >= 0; --before)
        for (std::size_t month = 0; month < months.size(); ++month)
            text += std::string("\n") + months[month] + " " + std::to_string(year - before - (month < 9)) +
                    "       " + std::to_string(1900 + 60 * before - 25 * int(month % 6));
    return text;
}

} // namespace

void TextRows::write(const Subject& subject)
{
    const Company& company = subject.company;
    // try_emplace keeps the first company of a group and ignores later ones, so the order of calls
    // decides. It stands before the filter, so a company without texts of its own can be the
    // example too.
    examples.try_emplace(company.industry->group, company.code);
    if ((company.code < 1000 || company.inSensex) && company.listedCompany()) {
        writeReports(subject);
        writeArticles(subject);
    }
}

void TextRows::writeReports(const Subject& subject)
{
    const Company& company = subject.company;
    const auto& years = subject.books.own.years;
    // Starts at 1 because each report compares with years[i - 1]. The first year serves only for
    // that comparison.
    for (std::size_t i = 1; i < years.size(); ++i) {
        const auto found =
            std::find(subject.summary.years.begin(), subject.summary.years.end(), years[i].period);
        // The summary lists its years newest first, so positions 0 to 2 are the three latest
        // published years. An unpublished year is not found and gets no report.
        if (found == subject.summary.years.end() || found - subject.summary.years.begin() > 2)
            continue;
        const Figures& now = years[i].figures;
        const Figures& before = years[i - 1].figures;
        const std::string year = std::to_string(years[i].period / 100);
        // Made once for several reports, so that directors, chairman and management quote the same
        // numbers.
        const std::string sales =
            "Sales were " + amount(now.get("STO")) + ", " + change(now.get("STO"), before.get("STO")) + ".";
        const std::string profit =
            "Net profit was " + amount(now.get("NP")) + ", " + change(now.get("NP"), before.get("NP")) + ".";
        // DIVR decides whether there is a dividend, while the percentage printed is ANNDIVP
        // rounded to a whole number.
        const std::string dividend = now.get("DIVR") > 0
                                         ? "The Board recommends a dividend of " +
                                               std::to_string(std::llround(now.get("ANNDIVP"))) + "%."
                                         : "The Board does not recommend a dividend.";
        // Adds one row for this company and year. The six reports below differ only in table, text
        // column and wording.
        const auto report = [&](const char* table, const char* column, const std::string& text) {
            tables[table]
                .set("CO_CODE", company.code)
                .set("YEAR", years[i].period / 100)
                .set(column, text)
                .insert();
        };
        // Company 6 alone gets the long energy table, placed between the dividend and the closing
        // thanks.
        report("DIRECTOR", "DIRECTORREP",
               "To the Members of " + company.longName +
                   "\n\nYour Directors present the annual report for the year " + year + ".\n\n" + sales +
                   " " + profit + "\n\n" + dividend +
                   (company.code == 6 ? energyReport(years[i].period / 100) : "") +
                   "\n\nThe Board thanks customers, employees and bankers for their support.");
        report("CHAIRMAN", "CHAIRREPORT",
               "Dear Shareholders,\n\nThe year " + year + " asked much of our people. " + sales + " " +
                   profit + "\n\nWe will go on investing in our plants and in the people who run them.\n\n" +
                   personName(chairmanOf(company)) + "\nChairman");
        report("AUDREP", "MEMO",
               "Independent Auditor's Report\n\nWe have audited the accounts of " + company.longName +
                   " for the year " + year +
                   ". In our opinion they give a true and fair view of the state of affairs and of the "
                   "profit or loss of the company.\n\n" +
                   auditorOf(company) + "\nChartered Accountants");
        report("NOTES", "MEMO",
               "Notes to the accounts for the year " + year +
                   "\n\n1. The accounts are prepared under the historical cost convention.\n" +
                   "2. Contingent liabilities not provided for: " + amount(now.get("CONLIAB")) +
                   ".\n3. Remuneration of directors: " + amount(now.get("DIRREM")) +
                   ".\n4. Figures of the previous year have been regrouped wherever necessary.");
        // INT is added back to GP for both years, so that the amount and the percentage rest on
        // the same sum.
        report("CMDA", "CMDA",
               "Management Discussion and Analysis\n\nIndustry: " + std::string(company.industry->longName) +
                   ".\n\n" + sales + " Operating profit was " + amount(now.get("GP") + now.get("INT")) +
                   ", " + change(now.get("GP") + now.get("INT"), before.get("GP") + before.get("INT")) +
                   ".\n\nRisks: prices of inputs, and rates of exchange.");
        report("COGREP", "COGREP",
               "Report on Corporate Governance\n\nThe Board met six times in the year " + year +
                   ". The Audit Committee has three members, of whom two are independent.");
    }
}

void TextRows::writeArticles(const Subject& subject)
{
    const Company& company = subject.company;
    const Figures& year = subject.summary.latestYear;
    // This is use 33. Subject::random() sets 64 numbers aside for each company, so a use has to
    // stay below 64 or it would run into those of the next company.
    Random random = subject.random(News + 20);
    struct Kind
    {
        const char* table;
        // Goes into SUBCAPTION and, except for HOTTOP, into INTRODUCTION as well.
        std::string caption;
        std::string text;
        // Days from the newest article of this kind to the last price day, before the random
        // shift.
        int age;
    };
    const std::string& name = company.shortName;
    const std::string sales = amount(year.get("STO"));
    // Built once for each company, so both rounds of a kind carry the same words under another
    // number and date.
    const std::array<Kind, 7> kinds = {{
        {"AGM", name + ": shareholders ask about new capacity",
         paragraphs(
             {"The annual meeting of " + company.longName + " was held at " + company.place->city + ".",
              "Sales of " + sales + " were reported for the year."}),
         120},
        {"ANALYSIS", name + ": margins hold",
         paragraphs({"Net profit of the latest quarter was " +
                         amount(subject.summary.latestQuarter.get("NPHYL")) + ".",
                     "The operating margin moved little: change < 1 percentage point, quarter on quarter."}),
         50},
        {"ANALYSTMEET", name + " meets analysts",
         paragraphs({"The management expects demand to stay steady over the next two quarters.",
                     "Spending on plant will be paid for from its own funds."}),
         45},
        {"CORPNEWS", name + " reviews its product range",
         paragraphs({"The review will be finished by the end of the financial year."}), 20},
        {"FACETOFACE", "Talking to the head of " + name,
         paragraphs({"What matters most this year? \"Delivery on time,\" says " +
                     personName(chairmanOf(company)) + "."}),
         90},
        {"HOTTOP", name + " in focus", paragraphs({"The share was among the most active ones of the week."}),
         6},
        {"RESEARCH", name + ": a closer look",
         paragraphs({company.longName + " has sales of " + sales + " and net profit of " +
                         amount(year.get("NP")) + ".",
                     "Book value a share: Rs " + std::to_string(std::llround(year.get("BV"))) + "."}),
         75},
    }};
    // A code below 1000 gives two rounds and so 14 articles, any other company that gets here 7.
    for (const Kind& kind : kinds)
        for (int round = 0; round < (company.code < 1000 ? 2 : 1); ++round) {
            // The second round lies 182 days further back: AGM starts from 120 days, then from
            // 302. Each article draws one number, so a kind added in the middle changes the dates
            // of those after it.
            const Date day =
                subject.span.lastPrice - std::chrono::days(kind.age + round * 182 + random.below(20));
            ++number;
            const bool older = company.code == 6 && round == 1; // some of these lack something
            const std::string table = kind.table;
            Table& row = tables[table];
            row.set("SNO", number).set("TEXT", kind.text).set("CO_CODE", company.code);
            // For company 6 the second CORPNEWS goes without a DATE and the second FACETOFACE
            // without an INTRODUCTION.
            if (!older || table != "CORPNEWS")
                row.set("DATE", day);
            if (!older || table != "FACETOFACE")
                row.set("INTRODUCTION",
                        table == "HOTTOP" ? "The most active shares of the week" : kind.caption);
            row.set("SUBCAPTION", kind.caption).insert();
            // Repeats the number of the row just written, so number must not change between the
            // two inserts.
            tables["ARTICLES"].set("SNO", number).set("CO_CODE", company.code).insert();
        }
    // Takes the four latest quarters, or fewer if fewer were published.
    for (std::size_t i = 0; i < std::min<std::size_t>(4, subject.summary.quarters.size()); ++i)
        tables["CMTRY1"]
            .set("CO_CODE", company.code)
            .set("YRC", subject.summary.quarters[i])
            .set("TEXTLINE1", name + ": the quarter in brief")
            .set("COMMENTARY", paragraphs({"Sales and costs moved together in this quarter."}))
            .insert();
}

void TextRows::writeIndustries(const Span& span)
{
    // The first industry has the last one as its neighbour, as in a ring. back() needs a list that
    // is not empty.
    const Industry* before = &industries().back();
    for (const Industry& industry : industries()) {
        for (const char* section : {"Sector Trends", "Sector"}) {
            // section is a char pointer, so it is turned into a string to compare letters and not
            // addresses.
            const bool trend = std::string(section) != "Sector";
            const std::string caption =
                industry.shortName + std::string(trend ? ": where it is heading" : ": the whole picture");
            ++number;
            const long long growth = std::llround(industry.growth * 100);
            // If write() met no company of this group, CO_CODE is not set.
            if (const auto example = examples.find(industry.group); example != examples.end())
                tables["SECTOR"].set("CO_CODE", example->second);
            // The running number spreads the dates over 20 to 79 days before the last price day
            // without a random draw: number 125 gives 25 days.
            tables["SECTOR"]
                .set("SNO", number)
                .set("DATE", span.lastPrice - std::chrono::days(20 + number % 60))
                .set("INTRODUCTION", caption)
                .set("SUBCAPTION", caption)
                .set("TEXT", paragraphs({"The industry belongs to " + std::string(industry.sector) + ".",
                                         "Its larger companies have grown by about " +
                                             std::to_string(growth) + "% a year."}))
                .set("SECTIONNAME", section)
                .set("IND_CODE", std::stoi(industry.group));
            // Only direct neighbours are compared, so the order of industries() decides the pairs.
            if (std::string(before->sector) == industry.sector) // what is said of it holds for both
                tables["SECTOR"].set("IND_CODE1", std::stoi(before->group));
            tables["SECTOR"].insert();
        }
        // Moves on after both sections, so that both see the same neighbour.
        before = &industry;
    }
}
