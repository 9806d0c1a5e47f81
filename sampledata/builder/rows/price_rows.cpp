/*
 * Turns price series into daily rows and into one row of latest figures per company. Daily rows
 * are slow, so DailyPriceRows queues them as jobs, and its thread runs them in order on a
 * connection of its own; an empty job ends the thread. The queue and the failure are shared under
 * one mutex, with one condition variable for both directions. The caller queues everything first
 * and then calls finish, which also reports what went wrong in the thread. The latest figures go
 * through the caller's own tables instead.
 */
#include "rows/price_rows.h"

#include <algorithm>
#include <array>
#include <utility>

// Walks back from the last quote and stops at the first day that is 365 or more days older. The
// quotes must not be empty, since the last one is looked up first. Quote i belongs to market day
// first + i.
PriceRange lastYear(const std::vector<Quote>& quotes, const Market& market, std::size_t first)
{
    PriceRange range;
    const Date from = market.days[first + quotes.size() - 1] - std::chrono::days(365);
    for (std::size_t i = quotes.size(); i-- > 0 && market.days[first + i] > from;) {
        // Zero means that nothing is found yet. As the walk goes backwards and the comparison is
        // strict, the latest of several equal highs gives the day; the same holds for lows.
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

// The thread starts within this list. It is the last member declared, so the queue, mutex and
// connection exist before work() touches them; moving it up would break that.
DailyPriceRows::DailyPriceRows(const Database& database, const Market& market, bool nse)
    : connection(database.connect()), market(market), nse(nse), writer([this] { work(); })
{
}

// Still joinable means that finish() has not joined the thread, as when an exception leaves the
// caller early. Destroying a joinable std::thread would end the program. Jobs already queued are
// still run unless one fails, and a failure is not reported here.
DailyPriceRows::~DailyPriceRows()
{
    if (writer.joinable()) {
        add(nullptr);
        writer.join();
    }
}

// The job holds a share in the series, so the caller may drop its own before the thread gets to
// it.
void DailyPriceRows::write(int company, std::shared_ptr<const PriceSeries> prices)
{
    add([this, company, prices = std::move(prices)](Tables& tables) {
        const std::vector<Quote>& quotes = nse ? prices->nse : prices->bse;
        if (!quotes.empty())
            writeQuotes(tables, company, prices->first, quotes);
    });
}

// Makes quotes out of closing levels alone, the first on market day 0. The open lies a fifth of
// the way from the previous close. From 100 to 110, before rounding: open 102, high 110.385, low
// 101.6736, change 10 per cent. Without a previous close the open is the level itself and the
// change is 0.
void DailyPriceRows::writeIndex(int code, const std::vector<double>& levels)
{
    std::vector<Quote> quotes;
    for (const double exact : levels) {
        const double before = quotes.empty() ? 0 : quotes.back().close;
        const double level = cents(exact);
        Quote quote;
        quote.open = before > 0 ? cents(before + (level - before) * .2) : level;
        quote.high = cents(std::max(level, quote.open) * 1.0035);
        quote.low = cents(std::min(level, quote.open) * .9968);
        quote.close = level;
        quote.change = before > 0 ? (level / before - 1) * 100 : 0;
        quotes.push_back(quote);
    }
    add([this, code, quotes = std::move(quotes)](Tables& tables) { writeQuotes(tables, code, 0, quotes); });
}

// To be called once, after the last write: a second join would throw. After the join the thread is
// gone, so the failure can be read without the lock.
void DailyPriceRows::finish()
{
    add(nullptr);
    writer.join();
    if (failure)
        std::rethrow_exception(failure);
}

// Blocks while eight jobs wait. A failure ends the wait as well, since by then nobody empties the
// queue; the job is then queued but not run.
void DailyPriceRows::add(Job job)
{
    std::unique_lock lock(guard);
    // Companies are made up faster than they are written; memory stays small when one waits for the other.
    changed.wait(lock, [this] { return jobs.size() < 8 || failure; });
    jobs.push_back(std::move(job));
    changed.notify_all();
}

void DailyPriceRows::work()
{
    try {
        Tables tables(*connection);
        for (int written = 0;;) {
            // The lock covers only the taking of a job. It is released before the job runs, so
            // that callers can queue more during the slow writing.
            std::unique_lock lock(guard);
            changed.wait(lock, [this] { return !jobs.empty(); });
            const Job job = std::move(jobs.front());
            jobs.pop_front();
            changed.notify_all();
            lock.unlock();
            if (!job)
                break;
            job(tables);
            // Commits after every hundredth job, so that no transaction grows with the whole run.
            if (++written % 100 == 0)
                connection->commit();
        }
        // Not close(), which opens the file anew for safe writes: others still write in it.
        connection->commit();
    } catch (...) {
        // Unwinding has already released the loop's lock, so it can be taken again. The wake-up
        // frees a caller that waits in add() for room.
        const std::lock_guard lock(guard);
        failure = std::current_exception();
        changed.notify_all();
    }
}

void DailyPriceRows::writeQuotes(Tables& tables, int company, std::size_t first,
                                 const std::vector<Quote>& quotes)
{
    Table& prices = tables[nse ? "DLYPRICENSE" : "DLYPRICEBSE"];
    static constexpr std::array names = {"CO_CODE", "DATE",   "OPEN",       "HIGH",   "LOW",   "CLOSE",
                                         "VOLUME",  "TRADES", "NET_TURNOV", "FACTOR", "DMCAP", "RETURN"};
    // Column numbers are looked up once per call rather than by name for each value of each day.
    std::array<int, names.size()> columns;
    for (std::size_t i = 0; i < names.size(); ++i)
        columns[i] = prices.column(names[i]);
    for (std::size_t i = 0; i < quotes.size(); ++i) {
        const Quote& quote = quotes[i];
        prices.set(columns[0], company).set(columns[1], market.days[first + i]);
        // Must keep the order of the names above from OPEN on, as value i goes to column i + 2.
        const double values[] = {quote.open,           quote.high,   quote.low,      quote.close,
                                 quote.volume,         quote.trades, quote.turnover, quote.factor,
                                 quote.capitalisation, quote.change};
        // A day without trade still gets a row, with only the company and the date.
        for (std::size_t value = 0; quote.traded && value < std::size(values); ++value)
            prices.set(columns[value + 2], values[value]);
        prices.insert();
    }

    Table& latest = tables[nse ? "LATNSE" : "LATBSE"];
    latest.set("CO_CODE", company);
    // Newest first, as LATEST, LATEST1 and so on up to LATEST9. With fewer than ten quotes the
    // remaining columns are not set.
    for (std::size_t i = 0; i < std::min<std::size_t>(10, quotes.size()); ++i)
        latest.set(i == 0 ? "LATEST" : "LATEST" + std::to_string(i),
                   market.days[first + quotes.size() - 1 - i]);
    latest.insert();
}

namespace {

// Whatever was split or given since the latest accounts.
Capital capitalNow(const Company& company, const Summary& summary)
{
    // Quarterly results, where there are any, replace the yearly accounts as the starting point.
    // Both the figures and the day from which later changes count must come from the same source.
    const bool results = !summary.quarters.empty();
    const Figures& figures = results ? summary.latestQuarter : summary.latestYear;
    const double shares =
        figures.get(results ? "EQCHYL" : "EQC") / figures.get(results ? "FVHYL" : "FV") *
        adjustment(company, lastDay(results ? summary.quarters.front() : summary.years.front()));
    // Equity is the adjusted number of shares times today's face value. If a split from 10 to 5
    // doubles the shares, equity of 10 stays 10: 1 share unit becomes 2, at 5 each.
    const double faceValue = capitalAt(company, 0, Date::max()).faceValue;
    return {cents(shares * faceValue), faceValue};
}

} // namespace

void writeLatestEquity(Tables& tables, const Market& market, const Company& company,
                       const PriceSeries& prices, const Summary& summary, bool group)
{
    Table& row = tables[group ? "CONSLATESTEQC" : "LATESTEQC"];
    const Figures& year = group ? summary.latestGroupYear : summary.latestYear;
    // Earnings of the last four quarters when all four are there, otherwise the profit of the
    // latest year.
    const double profit = !summary.hasFourQuarters ? year.get("NP")
                          : group                  ? summary.groupProfit
                                                   : summary.lastFourQuarters.get("NPHYL");
    const Capital today = capitalNow(company, summary);
    const double shares = today.equity / today.faceValue;
    // Equity and reserves together stay as in the accounts, so what a bonus adds to equity leaves
    // the reserves: equity 10 and reserves 50, after one new share for each old one, become 20 and
    // 40.
    const double reserves = cents(year.get("EQC") + year.get("RESTOT") - today.equity);

    row.set("CO_CODE", company.code).set("YRCFIN", summary.years.front()).set("YRC", summary.years.front());
    row.set("YEAR", summary.years.front() / 100)
        .set("LATEQC", today.equity)
        .set("LATRES", reserves)
        .set("FV", today.faceValue);
    row.set("LATBV", (today.equity + reserves) / shares).set("LATEPS", profit / shares);
    row.set("ST_EXCHNG", !prices.bse.empty() ? "BSE" : !prices.nse.empty() ? "NSE" : "OTH");
    if (!prices.main().empty())
        row.set("PRICEDATE", market.days[prices.first + prices.main().size() - 1]);
    if (!prices.main().empty()) {
        const double capitalisation = prices.main().back().capitalisation;
        // After a loss or a zero profit the ratio is left unset.
        if (profit > 0)
            row.set("DLYPERAT", capitalisation / profit);
        row.set("DIVYIELD", year.get("DIVR") / capitalisation * 100);
    }
    if (!prices.bse.empty()) {
        const Quote& last = prices.bse.back();
        const PriceRange range = lastYear(prices.bse, market, prices.first);
        row.set("DLYPRICE", last.close).set("MCAP", last.capitalisation);
        row.set("HIGH52", range.high)
            .set("HIGHDATE", range.highDay)
            .set("LOW52", range.low)
            .set("LOWDATE", range.lowDay);
    }
    if (!prices.nse.empty()) {
        const Quote& last = prices.nse.back();
        const PriceRange range = lastYear(prices.nse, market, prices.first);
        row.set("NSEPRICE", last.close)
            .set("NSEMCAP", last.capitalisation)
            .set("NHIGH52", range.high)
            .set("NLOW52", range.low);
    }
    row.insert();
}

// An index has neither equity nor earnings, so only its level and day are set; the day is the
// market's last.
void writeLatestIndex(Tables& tables, const Market& market, int code, double level)
{
    tables["LATESTEQC"]
        .set("CO_CODE", code)
        .set("PRICEDATE", market.days.back())
        .set("ST_EXCHNG", "NSE")
        .set("NSEPRICE", cents(level))
        .insert();
}
