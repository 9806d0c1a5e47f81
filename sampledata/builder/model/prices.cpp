/*
 * Simulates daily share prices that follow a company's books. Market draws the moves common to all
 * shares; makePrices() joins the values at the year ends by a line, lets the price wander around
 * it and writes one quote a trading day for each exchange. Index then adds up such series.
 * Everything is tied together by position: quote i of a series belongs to market day first + i, so
 * series, index and at() must all use the same Market, and no day may be skipped within a series.
 */
#include "model/prices.h"

#include "model/random.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double tick = .05;

// Before a split they are so large that today's shares have had the same steps all along.
double stepOn(const Company& company, Date day)
{
    // Only splits widen the step. A later split of 5 gives .25, which is .05 again once divided by
    // the factor; a later bonus of 2 leaves .05, so the adjusted prices move in steps of .025.
    double step = tick;
    for (const CapitalChange& change : company.changes)
        if (change.kind == CapitalChange::Kind::Split && change.day > day)
            step *= change.ratio;
    return step;
}

double rounded(double price, double step)
{
    // At least one step, so that no price becomes zero and later divisions by a price hold.
    return std::max(step, std::round(price / step) * step);
}

// What the market pays for the whole company at its year ends.
std::vector<std::pair<Date, double>> values(const Company& company, const Books& books, Random& random)
{
    // Drawn once, so that a company keeps its multiple through all years.
    const double multiple = company.industry->priceEarnings * std::exp(.22 * random.normal());
    std::vector<std::pair<Date, double>> result;
    for (std::size_t i = 0; i < books.years.size(); ++i) {
        const Figures& year = books.years[i].figures;
        const Figures& next = books.years[std::min(i + 1, books.years.size() - 1)].figures;
        // Of a loss that will pass, the market sees the profit behind it.
        const double profit = company.lossYears.empty() ? (year.get("NP") + next.get("NP")) / 2
                                                        : .7 * std::max(year.get("NP"), next.get("NP"));
        // Brings years of other lengths to twelve months: the profit of 15 months counts for 12 /
        // 15.
        const double earned = profit * 12 / books.years[i].months;
        const double worth = year.get("SHARECAP") + year.get("RESTOT");
        // This floor keeps the logarithm defined in years of loss, provided that net worth or STO
        // is above zero.
        const double least = std::max(worth * .45, year.get("STO") * .06);
        result.emplace_back(lastDay(books.years[i].period), std::log(std::max(earned * multiple, least)));
    }
    return result;
}

// Interpolates the logarithms, so halfway between 100 and 400 lies 200; outside the year ends the
// nearest value holds. It needs at least two values. The caller keeps from between calls, and it
// only moves forward, so the days must ascend.
double valueOn(const std::vector<std::pair<Date, double>>& values, Date day, std::size_t& from)
{
    while (from + 2 < values.size() && values[from + 1].first <= day)
        ++from;
    const auto& [left, low] = values[from];
    const auto& [right, high] = values[from + 1];
    const double part = std::clamp(double((day - left).count()) / double((right - left).count()), 0., 1.);
    return low + (high - low) * part;
}

} // namespace

Market::Market(const Span& span, std::uint64_t seed) : days(tradingDays(span.firstPrice, span.lastPrice))
{
    Random random(seed, 1);
    const Date crash = date(2020, 2, 20);
    const Date bottom = date(2020, 3, 24);
    const Date recovered = date(2020, 11, 30);
    for (const Date day : days) {
        // Drawn on crash days too, where a second draw replaces it. Changing the dates therefore
        // shifts the moves of all later days.
        double move = .008 * random.normal();
        if (day > crash && day < bottom)
            move = -.021 + .03 * random.normal();
        else if (day >= bottom && day < recovered)
            move += .0022;
        moves.push_back(move);
    }
}

const Quote* PriceSeries::at(const Market& market, Date day) const
{
    const auto after = std::upper_bound(market.days.begin(), market.days.end(), day);
    const auto number = std::size_t(after - market.days.begin());
    const std::vector<Quote>& quotes = main();
    // Here number counts the market days up to this day. With first 10 and 100 quotes, 11 to 110
    // find their own quote, 111 to 115 still get the last one, and 116 gets none. The first test
    // also rules out 0, for which std::prev below would have no element.
    if (number <= first || number > first + quotes.size() + 5 || quotes.empty())
        return nullptr;
    if (day - *std::prev(after) > std::chrono::days(31))
        return nullptr;
    return &quotes[std::min(number - first, quotes.size()) - 1];
}

double adjustment(const Company& company, Date day)
{
    // Ratios of 5 and later 2 give 10 before both, 2 between them and 1 from the second one's day
    // on.
    double factor = 1;
    for (const CapitalChange& change : company.changes)
        if (change.day > day)
            factor *= change.ratio;
    return factor;
}

PriceSeries makePrices(const Company& company, const Books& books, const Market& market, std::uint64_t seed)
{
    PriceSeries series;
    if (!company.prices || !company.listedCompany())
        return series;
    Random random(seed, std::uint64_t(company.code) * 64 + 3);
    const std::vector<std::pair<Date, double>> anchors = values(company, books, random);

    const Figures& year = books.years.back().figures;
    const double sharesNow = year.get("NOEQPDUP");
    const double beta = company.industry->beta * std::exp(.15 * random.normal());
    const double restless =
        company.industry->volatility * (company.inSensex ? .7 : 1) * random.between(.85, 1.2);
    const double interest = std::exp(-6.6 + .7 * random.normal()); // part of the shares traded a day
    const double nsePart = random.between(.75, .92);

    series.first = std::size_t(std::lower_bound(market.days.begin(), market.days.end(), company.listed) -
                               market.days.begin());
    std::size_t anchor = 0;
    double away = .1 * random.normal(); // from the value that the books give
    double excitement = 0;
    double before = 0;
    double nseBefore = 0;
    for (std::size_t i = series.first; i < market.days.size(); ++i) {
        const Date day = market.days[i];
        if (company.delisted != Date() && day >= company.delisted)
            break;
        const double own = restless * random.normal();
        // The distance from the books' value fades by itself, halving in about 126 trading days,
        // so prices can't drift off for good.
        away = .9945 * away + beta * market.moves[i] + own;
        excitement = .8 * excitement + .3 * random.normal();
        const double factor = adjustment(company, day);
        const double shares = sharesNow / factor;
        const double step = stepOn(company, day);
        // The value is in crores, hence 1e7. 500 crores over 100 million shares are 50 rupees
        // today; before a split of 5 the price of the day is 250, and quote() stores 50 again.
        const double close =
            rounded(std::exp(valueOn(anchors, day, anchor) + away) * 1e7 / sharesNow * factor, step);

        // Works in the prices of the day and divides by the factor at the end. The previous close
        // comes in adjusted, so it is multiplied first, and a split shows neither in the opening
        // price nor in the change.
        const auto quote = [&](double last, double previous, double part) {
            Quote result;
            const double open = rounded(
                (previous > 0 ? previous * factor : last) * (1 + .3 * restless * random.normal()), step);
            const double spread = restless * (.25 + std::abs(random.normal()) * .35);
            const double high = rounded(std::max(open, last) * (1 + spread * random.unit()), step);
            const double low = rounded(std::min(open, last) * (1 - spread * random.unit()), step);
            result.volume = std::max(
                1., std::floor(shares * interest * part * std::exp(excitement + 12 * std::abs(own))));
            result.trades = std::max(1., std::floor(result.volume / std::max(1., 14000 / last)));
            const double average = (open + high + low + 2 * last) / 5;
            result.turnover = std::round(result.volume * average * 100) / 100;
            result.open = open / factor;
            result.high = high / factor;
            result.low = low / factor;
            result.close = last / factor;
            result.factor = factor;
            result.capitalisation = cents(last * shares / 1e7);
            result.change = previous > 0 ? (result.close / previous - 1) * 100 : 0;
            result.traded = day != company.quiet;
            return result;
        };
        if (company.onBse) {
            series.bse.push_back(quote(close, before, company.onNse ? 1 - nsePart : 1));
            // A day without trade keeps its quote, but the next change is counted from the last
            // close that was traded.
            before = series.bse.back().traded ? series.bse.back().close : before;
        }
        if (company.onNse) {
            series.nse.push_back(
                quote(rounded(close * (1 + .0006 * random.normal()), step), nseBefore, nsePart));
            nseBefore = series.nse.back().traded ? series.nse.back().close : nseBefore;
        }
    }
    return series;
}

void Index::add(const PriceSeries& prices, bool onNse)
{
    const std::vector<Quote>& quotes = onNse ? prices.nse : prices.bse;
    // Starts at the second quote, as the first has no day before. A share that joins or leaves
    // thus doesn't move the index by its size.
    for (std::size_t i = 1; i < quotes.size(); ++i) {
        // At today's number of shares, so that a bonus doesn't move the index.
        before[prices.first + i] += quotes[i].capitalisation * quotes[i - 1].close / quotes[i].close;
        after[prices.first + i] += quotes[i].capitalisation;
    }
}

std::vector<double> Index::levels(double start) const
{
    std::vector<double> result;
    double level = start;
    // Gives one level a market day. Days without members keep the level, and so does the first,
    // which add() never fills.
    for (std::size_t i = 0; i < after.size(); ++i) {
        if (before[i] > 0)
            level *= after[i] / before[i];
        result.push_back(level);
    }
    return result;
}
