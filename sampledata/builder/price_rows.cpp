/*
 * Turns price series into rows: one per quote in an exchange's price table, one with its latest
 * trading days, and one of latest equity figures per company, with a second for the group where
 * accounts are consolidated. A quote carries no day of its own: its place in the vector plus the
 * series' first index finds the day in market.days, and every method relies on that alignment.
 * Rows are built by setting columns on a table and end with insert. Indices take the same path
 * through Exchange, with quotes made up from their closing levels.
 */
#include "price_rows.h"

#include <algorithm>

namespace {

struct Range
{
    double high = 0;
    double low = 0;
    Date highDay{};
    Date lowDay{};
};

// Walks back from the newest quote and stops at the first day that is 365 or more days older than
// it. Since only a strictly higher or lower price replaces the one held, equal extremes keep the
// later day. The quotes must not be empty, because the last one fixes the period.
Range lastYear(const std::vector<Quote>& quotes, const Market& market, std::size_t first)
{
    Range range;
    const Date from = market.days[first + quotes.size() - 1] - std::chrono::days(365);
    for (std::size_t i = quotes.size(); i-- > 0 && market.days[first + i] > from;) {
        // A high or low of 0 means that none has been taken yet, so the newest quote sets both.
        if (range.high == 0 || quotes[i].high > range.high) {
            range.high = quotes[i].high;
            range.highDay = market.days[first + i];
        }
        if (range.low == 0 || quotes[i].low < range.low) {
            range.low = quotes[i].low;
            range.lowDay = market.days[first + i];
        }
    }
    return range;
}

} // namespace

PriceRows::Exchange::Exchange(Tables& tables, const std::string& priceTable, const std::string& latestTable)
    : prices(tables[priceTable]), latest(tables[latestTable])
{
    // The order matters: the code and the day come first, then the ten values in the order in
    // which write() lists them.
    const char* const names[] = {"CO_CODE", "DATE",   "OPEN",       "HIGH",   "LOW",   "CLOSE",
                                 "VOLUME",  "TRADES", "NET_TURNOV", "FACTOR", "DMCAP", "RETURN"};
    for (std::size_t i = 0; i < std::size(names); ++i)
        columns[i] = prices.column(names[i]);
}

void PriceRows::Exchange::write(int company, Date day, const Quote& quote)
{
    prices.set(columns[0], company).set(columns[1], day);
    const double values[] = {quote.open,   quote.high,     quote.low,    quote.close,          quote.volume,
                             quote.trades, quote.turnover, quote.factor, quote.capitalisation, quote.change};
    // Values start at the third column, after the code and the day.
    for (std::size_t i = 0; i < std::size(values); ++i)
        prices.set(columns[i + 2], values[i]);
    prices.insert();
}

// LATEST holds the newest day, LATEST1 the one before it, and so on to LATEST9; with fewer than
// ten days the remaining columns aren't set.
void PriceRows::Exchange::writeLatest(int company, const std::vector<Date>& days, std::size_t end)
{
    latest.set("CO_CODE", company);
    for (std::size_t i = 0; i < std::min<std::size_t>(10, end); ++i)
        latest.set(i == 0 ? "LATEST" : "LATEST" + std::to_string(i), days[end - 1 - i]);
    latest.insert();
}

PriceRows::PriceRows(Tables& tables, const Market& market)
    : market(market), bse(tables, "DLYPRICEBSE", "LATBSE"), nse(tables, "DLYPRICENSE", "LATNSE"),
      latestEquity(tables["LATESTEQC"]), latestEquityGroup(tables["CONSLATESTEQC"])
{
}

void PriceRows::write(const Company& company, const PriceSeries& prices, const Summary& summary)
{
    // Both exchanges' quotes start at prices.first. A company without quotes on an exchange gets
    // no row in either of its tables.
    const auto writeAll = [&](Exchange& exchange, const std::vector<Quote>& quotes) {
        if (quotes.empty())
            return;
        for (std::size_t i = 0; i < quotes.size(); ++i)
            exchange.write(company.code, market.days[prices.first + i], quotes[i]);
        const std::vector<Date> days(market.days.begin() + long(prices.first),
                                     market.days.begin() + long(prices.first + quotes.size()));
        exchange.writeLatest(company.code, days, days.size());
    };
    writeAll(bse, prices.bse);
    writeAll(nse, prices.nse);
    writeLatestEquity(company, prices, summary, false);
    if (company.consolidated)
        writeLatestEquity(company, prices, summary, true);
}

// The group row differs in its yearly figures and profit, but takes share capital and face value
// from the same latest quarter. With capital 50, face value 10, reserves 200 and profit 30 there
// are 5 shares, a book value of 50 and earnings of 6 a share.
void PriceRows::writeLatestEquity(const Company& company, const PriceSeries& prices, const Summary& summary,
                                  bool group)
{
    Table& row = group ? latestEquityGroup : latestEquity;
    const Figures& year = group ? summary.latestGroupYear : summary.latestYear;
    const bool results = !summary.quarters.empty();
    const double equity = results ? summary.latestQuarter.get("EQCHYL") : year.get("EQC");
    const double faceValue = results ? summary.latestQuarter.get("FVHYL") : year.get("FV");
    // Fewer than four quarters don't make up a year, so the last yearly profit stands in.
    const double profit = summary.quarters.size() < 4 ? year.get("NP")
                          : group                     ? summary.groupProfit
                                                      : summary.lastFourQuarters.get("NPHYL");
    const double shares = equity / faceValue;

    row.set("CO_CODE", company.code).set("YRCFIN", summary.years.front()).set("YRC", summary.years.front());
    row.set("YEAR", summary.years.front() / 100)
        .set("LATEQC", equity)
        .set("LATRES", year.get("RESTOT"))
        .set("FV", faceValue);
    row.set("LATBV", (equity + year.get("RESTOT")) / shares).set("LATEPS", profit / shares);
    row.set("ST_EXCHNG", !prices.bse.empty() ? "BSE" : !prices.nse.empty() ? "NSE" : "OTH");
    if (!prices.main().empty())
        row.set("PRICEDATE", market.days[prices.first + prices.main().size() - 1]);
    if (!prices.bse.empty()) {
        const Quote& last = prices.bse.back();
        const Range range = lastYear(prices.bse, market, prices.first);
        row.set("DLYPRICE", last.close).set("MCAP", last.capitalisation);
        // A loss or a zero profit gives no meaningful ratio, so the column isn't set.
        if (profit > 0)
            row.set("DLYPERAT", last.capitalisation / profit);
        row.set("DIVYIELD", year.get("DIVR") / last.capitalisation * 100);
        row.set("HIGH52", range.high)
            .set("HIGHDATE", range.highDay)
            .set("LOW52", range.low)
            .set("LOWDATE", range.lowDay);
    }
    if (!prices.nse.empty()) {
        const Quote& last = prices.nse.back();
        const Range range = lastYear(prices.nse, market, prices.first);
        row.set("NSEPRICE", last.close)
            .set("NSEMCAP", last.capitalisation)
            .set("NHIGH52", range.high)
            .set("NLOW52", range.low);
    }
    row.insert();
}

// Opens each day a fifth of the way from the previous level to the new one: from 100 to 110 it
// opens at 102, and the change is 10 percent. The first day has no predecessor, so it opens at its
// own level with a change of 0.
void PriceRows::writeIndex(int code, bool onNse, const std::vector<double>& levels)
{
    Exchange& exchange = onNse ? nse : bse;
    Quote quote;
    double before = 0;
    for (std::size_t i = 0; i < levels.size(); ++i) {
        const double level = cents(levels[i]);
        quote.open = before > 0 ? cents(before + (level - before) * .2) : level;
        quote.high = cents(std::max(level, quote.open) * 1.0035);
        quote.low = cents(std::min(level, quote.open) * .9968);
        quote.close = level;
        quote.change = before > 0 ? (level / before - 1) * 100 : 0;
        exchange.write(code, market.days[i], quote);
        before = level;
    }
    // Takes all market days, so levels needs one entry for each of them if these days are to match
    // the rows above.
    exchange.writeLatest(code, market.days, market.days.size());
    if (code == 20559)
        latestEquity.set("CO_CODE", code)
            .set("PRICEDATE", market.days.back())
            .set("ST_EXCHNG", "NSE")
            .set("NSEPRICE", cents(levels.back()))
            .insert();
}
