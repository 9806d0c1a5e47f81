#include "rows/company_rows.h"
#include "rows/detail_rows.h"
#include "rows/event_rows.h"
#include "rows/group_rows.h"
#include "rows/holding_rows.h"
#include "rows/latest_rows.h"
#include "rows/price_rows.h"
#include "rows/profile_rows.h"
#include "rows/reference_rows.h"
#include "rows/segment_rows.h"
#include "rows/statement_rows.h"
#include "rows/text_rows.h"
#include "rows/trading_rows.h"
#include "source_files.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <string>

namespace fs = std::filesystem;

namespace {

constexpr const char* fileName = "QJDATANEW.gdb";

struct Options
{
    int companies = 60;
    int years = 10;
    std::uint64_t seed = 1;
    fs::path out;
    fs::path source = SAMPLEDATA_FOLDER;
};

[[noreturn]] void usage(const std::string& problem)
{
    std::fprintf(stderr,
                 "%s\nmake_sample_database --companies N --years Y --seed S --out FOLDER [--source FOLDER]\n",
                 problem.c_str());
    std::exit(2);
}

Options optionsFrom(int count, char** arguments)
{
    Options options;
    for (int i = 1; i < count; i += 2) {
        const std::string name = arguments[i];
        if (i + 1 == count)
            usage(name + " needs a value.");
        const std::string value = arguments[i + 1];
        const auto number = [&](long long least, long long most) {
            char* end = nullptr;
            const long long result = std::strtoll(value.c_str(), &end, 10);
            if (value.empty() || *end || result < least || result > most)
                usage(name + " must be a number from " + std::to_string(least) + " to " +
                      std::to_string(most) + ".");
            return result;
        };
        if (name == "--companies")
            options.companies = int(number(1, 50000));
        else if (name == "--years")
            options.years = int(number(2, 25));
        else if (name == "--seed")
            options.seed = std::uint64_t(number(0, 1000000000000));
        else if (name == "--out")
            options.out = value;
        else if (name == "--source")
            options.source = value;
        else
            usage("Unknown option " + name + ".");
    }
    if (options.out.empty())
        usage("--out is missing.");
    return options;
}

void build(Database& database, const Options& options)
{
    const std::vector<std::string> later = makeSchema(database, options.source / "schema");
    const std::set<std::string> given = loadRows(database, options.source / "rows");

    constexpr int year = 2026;
    const Span span{options.years, date(year - options.years, 4, 1), date(year, 12, 30), year * 100 + 3,
                    year * 100 + 9};
    const Companies companies(options.companies, options.seed, span);
    const Market market(span, options.seed);
    writeReferences(database, companies, given);

    std::map<int, Index> indices;
    for (const MarketIndex& index : marketIndices())
        indices.emplace(index.code, market);

    Index leaders(market);
    for (const Company& company : companies.all())
        if (company.inSensex)
            leaders.add(makePrices(company, makeBooks(company, options.seed, span).own, market, options.seed),
                        false);
    const std::vector<double> leadingIndex = leaders.levels(marketIndices().front().start);

    Tables tables(database);
    CompanyRows companyRows(tables);
    StatementRows statementRows(tables);
    DailyPriceRows bseRows(database, market, false);
    DailyPriceRows nseRows(database, market, true);
    ProfileRows profileRows(tables);
    NewsRows newsRows(database, tables, span);
    GroupRows groupRows(tables);
    TextRows textRows(tables);
    TradingRows tradingRows(tables, span);
    int written = 0;
    for (const Company& company : companies.all()) {
        if (++written % 100 == 0)
            database.commit();
        const CompanyBooks books = makeBooks(company, options.seed, span);
        const auto allPrices =
            std::make_shared<const PriceSeries>(makePrices(company, books.own, market, options.seed));
        const PriceSeries& prices = *allPrices;
        bseRows.write(company.code, allPrices);
        nseRows.write(company.code, allPrices);
        const Summary summary = statementRows.write(company, books, prices, market, span);
        companyRows.write(company, summary, options.seed);
        writeLatestEquity(tables, market, company, prices, summary, false);
        if (books.group)
            writeLatestEquity(tables, market, company, prices, summary, true);

        const Subject subject{company, books, prices, market, span, summary, leadingIndex, options.seed};
        writeHoldings(tables, subject);
        writeEvents(tables, subject);
        writeLatest(tables, subject);
        profileRows.write(subject);
        newsRows.write(subject);
        writeSegments(tables, subject);
        writeDetails(tables, subject);
        groupRows.add(subject);
        textRows.write(subject);
        tradingRows.write(subject);
        for (const MarketIndex& index : marketIndices())
            if (index.member(company))
                indices.at(index.code).add(prices, index.onNse);
    }
    newsRows.writeIndustries(options.seed);
    textRows.writeIndustries(span);
    groupRows.write(span);
    writePeerSets(tables, companies.all());
    std::map<int, std::vector<double>> levels;
    for (const MarketIndex& index : marketIndices()) {
        levels[index.code] = indices.at(index.code).levels(index.start);
        companyRows.writeIndex(index.code, index.name);
        (index.onNse ? nseRows : bseRows).writeIndex(index.code, levels[index.code]);
    }
    bseRows.finish();
    nseRows.finish();
    constexpr int nifty = 20559;
    writeLatestIndex(tables, market, nifty, levels[nifty].back());
    tradingRows.writeIndex(nifty, "NSE_NIFTY", market, levels[nifty]);
    database.commit();
    for (const std::string& statement : later) {
        database.execute(statement);
        database.commit();
    }
}

} // namespace

int main(int count, char** arguments)
{
    const Options options = optionsFrom(count, arguments);
    const fs::path unfinished = options.out / (std::string(fileName) + ".unfinished");
    // Own lock tables: those that all programs share may be held by one that was killed.
    const fs::path locks = fs::absolute(options.out) / (std::string(fileName) + ".locks");
    try {
        fs::create_directories(locks);
        setenv("FIREBIRD_LOCK", locks.c_str(), 0);
        fs::remove(unfinished);
        Database database(fs::absolute(unfinished).string());
        build(database, options);
        database.close();
        fs::rename(unfinished, options.out / fileName);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        std::error_code ignored;
        fs::remove(unfinished, ignored);
        fs::remove_all(locks, ignored);
        return 1;
    }
    std::error_code ignored;
    fs::remove_all(locks, ignored);
    return 0;
}
