/*
 * Makes up trading data on top of finished price series: fund holdings, futures and options, and
 * bulk deals. The constructor writes the houses, their schemes and the portfolio days; write()
 * then adds the rows of one company, and writeIndex() the contracts of an index. Both pass their
 * days to writeContracts(), which derives every contract from that day's price. Holdings use the
 * scheme numbers and portfolio days of the constructor, so these have to change together.
 */
#include "rows/trading_rows.h"

#include <algorithm>
#include <array>

namespace {

// Counted in quotes or index levels. Each day yields 23 rows: three futures and twenty options.
constexpr std::size_t contractDays = 40;

// A scheme's number is the house code times ten plus its position, so 901 has 9010 to 9012.
// Reordering the schemes gives them other numbers.
struct FundHouse
{
    int code;
    const char* name;
    std::array<const char*, 3> schemes;
};

constexpr std::array<FundHouse, 4> fundHouses = {{
    {901, "Samriddhi Mutual Fund", {"Samriddhi Equity Growth", "Samriddhi Tax Saver", "Samriddhi Balanced"}},
    {902, "Navnidhi Mutual Fund", {"Navnidhi Midcap", "Navnidhi Bluechip", "Navnidhi Index Fund"}},
    {903,
     "Harbour Light Mutual Fund",
     {"Harbour Light Equity", "Harbour Light Dividend Yield", "Harbour Light Small Companies"}},
    {904,
     "Kalpataran Mutual Fund",
     {"Kalpataran Opportunities", "Kalpataran Long Term", "Kalpataran Infrastructure"}},
}};

// The last Thursday of a month, when contracts end.
Date expiry(Period period)
{
    // Goes back six days at most. A month that ends on a Saturday has its expiry two days earlier.
    Date day = lastDay(period);
    while (std::chrono::weekday(day) != std::chrono::Thursday)
        day -= std::chrono::days(1);
    return day;
}

// When a scheme counts what it holds in a month: at its end, but for one that does so some days before.
Date portfolioDay(int scheme, Period month)
{
    // PFLAT and MOVFUND both take their day from here, which keeps CDATE and INVDATE equal. Scheme
    // 9032 counts on the 25th of a month with 30 days.
    return lastDay(month) - std::chrono::days(scheme == 9032 ? 5 : 0);
}

} // namespace

TradingRows::TradingRows(Tables& tables, const Span& span) : tables(tables), span(span)
{
    for (const FundHouse& house : fundHouses) {
        tables["DBDMCOMP"].set("CO_CODE", house.code).set("LNAME", house.name).insert();
        tables["DBDMFM"].set("MF_COCODE", house.code).insert();
        for (std::size_t i = 0; i < house.schemes.size(); ++i) {
            const int scheme = house.code * 10 + int(i);
            tables["DBDSCHM"]
                .set("MF_SCHCODE", scheme)
                .set("SCH_NAME", house.schemes[i])
                .set("MF_COCODE", house.code)
                .insert();
            // writeFunds() also goes back one to three months, so each holding finds its portfolio
            // day here. Widen both together.
            for (int month = 1; month <= 3; ++month) {
                const Period end = addMonths(periodOf(span.lastPrice), -month);
                tables["PFLAT"]
                    .set("MF_SCHCODE", scheme)
                    .set("CDATE", portfolioDay(scheme, end))
                    .set("ENDDATE", lastDay(end))
                    .set("GROUP", 1)
                    .insert();
            }
        }
    }
}

void TradingRows::write(const Subject& subject)
{
    const Company& company = subject.company;
    if (subject.prices.main().empty())
        return;
    writeFunds(subject);
    writeDeals(subject);
    if (!company.inSensex || !company.onNse)
        return;
    const std::vector<Quote>& quotes = subject.prices.nse;
    // min() keeps the unsigned subtraction from wrapping: 300 quotes start at 260, 25 quotes at 0.
    // Adding prices.first turns the position among the quotes into one among the market's days.
    for (std::size_t i = quotes.size() - std::min(quotes.size(), contractDays); i < quotes.size(); ++i)
        writeContracts(company.code, company.symbol, false, subject.market, subject.prices.first + i,
                       quotes[i].close * quotes[i].factor, quotes[i].volume * quotes[i].factor / 900);
}

void TradingRows::writeIndex(int code, const std::string& symbol, const Market& market,
                             const std::vector<double>& levels)
{
    // The position in levels is used directly as the market day, so levels must begin with the
    // market's first day.
    for (std::size_t i = levels.size() - std::min(levels.size(), contractDays); i < levels.size(); ++i)
        writeContracts(code, symbol, true, market, i, levels[i], 41000);
}

void TradingRows::writeContracts(int company, const std::string& symbol, bool index, const Market& market,
                                 std::size_t day, double price, double size)
{
    const Date today = market.days[day];
    Period period = periodOf(today);
    // On the day of expiry the ending contracts are still written; the next month takes over the
    // day after.
    if (expiry(period) < today)
        period = addMonths(period, 1);
    // A price of 300 gives steps of 20, one of 1500 steps of 200 with 1600 as the middle. At 40
    // the formula gives 2, which is raised to 5. The logarithm needs a price above zero.
    const double step = std::max(5., std::pow(10, std::floor(std::log10(price)) - 1) * 2);
    const double middle = std::round(price / step) * step;
    // Sized to be worth about 500000: 1666 units at a price of 300, and at least one.
    const double lot = std::max(1., std::floor(500000 / price));

    for (int month = 0; month < 3; ++month, period = addMonths(period, 1)) {
        const Date end = expiry(period);
        // Today counts as well, so on the last day 1/365 is left and options keep some time value.
        const double years = double((end - today).count() + 1) / 365;
        const double weight = std::pow(.18, month);
        const auto write = [&](const char* instrument, const char* option, double strike, double close,
                               double part) {
            // The added one keeps a row from having no contracts when the product rounds down to
            // 0.
            const double contracts = std::floor(size * weight * part) + 1;
            // Dearer contracts are kept longer.
            const double kept = 1.6 + std::min(1., close / price * 8);
            const double open = std::floor(contracts * kept + double(day % 17) * 3);
            // Open interest and its change are in units, hence the lot. The value is divided by
            // 1e5 to give lakhs, and as futures pass a strike of 0, theirs rests on the price
            // alone.
            tables["DERIVATIVES"]
                .set("CO_CODE", company)
                .set("SYMBOL", symbol)
                .set("TIMESTAMP", today)
                .set("INSTRUMENT", instrument)
                .set("EXPIRY_DT", end)
                .set("OPTION", option)
                .set("STRIKE_PR", strike)
                .set("OPEN", cents(close * .996))
                .set("HIGH", cents(close * 1.012))
                .set("LOW", cents(close * .985))
                .set("CLOSE", cents(close))
                .set("SETTLE_PR", cents(close))
                .set("CONTRACTS", contracts)
                .set("VAL_INLAKH", cents(contracts * lot * (strike + close) / 1e5))
                .set("OPEN_INT", open * lot)
                .set("CHG_IN_OI", (double(day % 13) - 6) * lot)
                .insert();
        };
        // Adds 6.5% a year without compounding: with 73 days counted, 1000 becomes 1013.
        write(index ? "FUTIDX" : "FUTSTK", "XX", 0, price * (1 + .065 * years), 1);
        // The third month has futures only.
        if (month > 1)
            continue;
        for (int away = -2; away <= 2; ++away) {
            const double strike = middle + away * step;
            // Time value is highest at the price and shrinks with distance and as expiry nears. At
            // a price of 300 with 73 days counted it is about 12.88 for strike 300 and 4.24 for
            // 320, so the 320 put closes at 24.24.
            const double time =
                price * .4 * .24 * std::sqrt(years) * std::exp(-std::abs(strike - price) / (price * .06));
            // Calls are traded most a little above the price, puts a little below.
            const auto traded = [&](double favourite) {
                return std::exp(-std::pow((strike - price * favourite) / (1.5 * step), 2));
            };
            write(index ? "OPTIDX" : "OPTSTK", index ? "CE" : "CA", strike,
                  std::max(.05, std::max(0., price - strike) + time), .42 * traded(1.03));
            write(index ? "OPTIDX" : "OPTSTK", index ? "PE" : "PA", strike,
                  std::max(.05, std::max(0., strike - price) + time), .34 * traded(.97));
        }
    }
}

void TradingRows::writeFunds(const Subject& subject)
{
    const Company& company = subject.company;
    // The code below needs a published quarter for the share count and its date.
    if (company.sales < 400 || subject.summary.quarters.empty())
        return;
    Random random = subject.random(Trading);
    // EQCHYL is in crores, hence 1e7: 50 with an FVHYL of 10 makes 50 million shares before the
    // adjustment.
    const double shares = subject.summary.latestQuarter.get("EQCHYL") * 1e7 /
                          subject.summary.latestQuarter.get("FVHYL") *
                          adjustment(company, lastDay(subject.summary.quarters.front()));
    const auto write = [&](int house, int scheme, int monthsAgo, double part) {
        const Date day = portfolioDay(house * 10 + scheme, addMonths(periodOf(span.lastPrice), -monthsAgo));
        const Quote* const quote = subject.prices.at(subject.market, day);
        // A day without a quote gives no row. The random draws are made by the caller's loop, so
        // later numbers do not shift.
        if (!quote)
            return;
        // part is a percentage. PERC_HOLD is worked back from the rounded number, so the two
        // columns agree.
        const double held = std::floor(shares * part / 100);
        tables["MOVFUND"]
            .set("CO_CODE", company.code)
            .set("MF_COCODE", house)
            .set("MF_SCHCODE", house * 10 + scheme)
            .set("INVDATE", day)
            .set("MKTVALUE", cents(held * quote->close / 1e7))
            .set("NO_SHARES", held)
            .set("PERC_HOLD", held / shares * 100)
            .set("GROUP", 1)
            .set("IND_CODE", company.industry->group)
            .insert();
    };
    for (int i = 0; i < int(fundHouses.size()); ++i) {
        // Every house holds company 6. Its code is tested first, so no number is drawn for it.
        if (company.code != 6 && random.chance(.45))
            continue;
        // Houses hold through one scheme or several. Some have sold everything before the latest month, some
        // have just begun to buy.
        const int kind = company.code + i;
        // A kind of 7 has two schemes, the second holding in the latest month only; a kind of 9
        // has one, which stops a month earlier. The first scheme starts three months back in any
        // case.
        const int first = kind % 9 == 7 ? 1 : 3, last = kind % 9 == 0 ? 2 : 1;
        const int firstScheme = random.below(3);
        for (int scheme = 0; scheme <= kind % 3; ++scheme) {
            double part = random.between(.1, .7);
            for (int month = scheme == 0 ? 3 : first; month >= last;
                 --month, part *= random.between(.9, 1.15))
                write(fundHouses[std::size_t(i)].code, (firstScheme + scheme) % 3, month, part);
        }
    }
}

void TradingRows::writeDeals(const Subject& subject)
{
    Random random = subject.random(Trading + 1);
    constexpr std::array clients = {"Harbour Light Mutual Fund", "Kestrel Bay Asia Growth Fund",
                                    "Malwa Securities Pvt Ltd", "Northbridge Emerging Markets Fund"};
    const int deals = subject.company.code < 1000 ? 6 : random.below(2);
    for (const bool nse : {false, true}) {
        const std::vector<Quote>& quotes = nse ? subject.prices.nse : subject.prices.bse;
        for (int i = 0; i < std::min(deals, int(quotes.size()) / 4); ++i) {
            // Each in its own part of the last year, so that no two fall on one day.
            const int span = std::min(240, int(quotes.size())) / deals;
            const std::size_t day = quotes.size() - 1 - std::size_t(span * i + random.below(span));
            Table& row = tables[nse ? "NSE_BULK" : "BSE_BULK"];
            row.set("CO_CODE", subject.company.code)
                .set("DEAL_DATE", subject.market.days[subject.prices.first + day]);
            row.set("CLIENT", random.pick(clients)).set("DEAL_TYPE", random.chance(.5) ? "BUY" : "SELL");
            // Just under a third of the day's volume, plus one so that it is not zero.
            row.set("QTY", std::floor(quotes[day].volume * .3) + 1)
                .set("PRICE", quotes[day].close * quotes[day].factor)
                .insert();
        }
    }
}
