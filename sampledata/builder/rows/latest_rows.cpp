/*
 * Writes the figures that look back from a company's newest results and quotes: latest results,
 * score board, trailing ratios, beta, averages and deliveries. writeLatest() runs the steps, each
 * of which reads the Subject and fills tables of its own. They rely on two orders: the periods of
 * the summary run from new to old, while quotes and yearly accounts run from old to new. A quote's
 * position plus prices.first is its position among the market days, which is how dates and index
 * values are found for it.
 */
#include "rows/latest_rows.h"

#include "rows/price_rows.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// The part delivered swings between .25 and .59 of the volume. It follows from company and market
// day alone, without a random draw, so the averages and the daily rows get the same figure for the
// same volume.
double delivered(const Company& company, std::size_t day, double volume)
{
    return std::floor(volume * (.42 + .17 * std::sin(double(company.code) + double(day) * 1.9)));
}

// Totals over the last week, fortnight, month, quarter, half-year and year.
void writeAverages(Tables& tables, const Subject& subject)
{
    const PriceSeries& prices = subject.prices;
    constexpr std::array<std::pair<char, int>, 6> spans = {
        {{'W', 7}, {'F', 14}, {'M', 30}, {'Q', 91}, {'H', 182}, {'Y', 365}}};
    if (prices.main().empty())
        return;
    const Date last = subject.market.days[prices.first + prices.main().size() - 1];
    // Four rows are filled side by side through both loops and inserted only at the end, so each
    // company has one row in each table.
    for (const char* name : {"AVGCLSMCP", "AVGDELVOL", "AVGTRDTVR", "AVGVOL"})
        tables[name].set("CO_CODE", subject.company.code).set("DATE", last);
    for (const bool nse : {false, true}) {
        const std::vector<Quote>& quotes = nse ? prices.nse : prices.bse;
        for (const auto& [letter, length] : spans) {
            double days = 0, closes = 0, values = 0, deliveries = 0, trades = 0, turnover = 0, volume = 0;
            // Goes back from the newest quote while the day lies within the span; the day exactly
            // that long ago is out. With a last day on the 14th, the week takes in the 8th to the
            // 14th. Testing i before lowering it also ends the loop at once for an exchange
            // without quotes.
            for (std::size_t i = quotes.size();
                 i-- > 0 && subject.market.days[prices.first + i] > last - std::chrono::days(length);) {
                ++days;
                closes += quotes[i].close;
                values += quotes[i].capitalisation;
                deliveries += delivered(subject.company, prices.first + i, quotes[i].volume);
                trades += quotes[i].trades;
                turnover += quotes[i].turnover;
                volume += quotes[i].volume;
            }
            // An exchange without quotes in the span leaves its columns unset and avoids a
            // division by zero.
            if (days == 0)
                continue;
            // Here the second exchange has an N and the first no letter, as in WSUMCLOS and
            // WNSUMCLOS. AVGVOL marks both, so it needs its own prefix below: WBSUMVOL and
            // WNSUMVOL.
            const std::string start = std::string(1, letter) + (nse ? "N" : "");
            // Averages divide by the days with a quote, not by the length of the span.
            const auto both = [&](const char* table, const std::string& name, double sum) {
                tables[table]
                    .set(start + "SUM" + name, sum)
                    .set(start + "AVG" + name, sum / days)
                    .set(start + "DAY", days);
            };
            both("AVGCLSMCP", "CLOS", closes);
            both("AVGCLSMCP", "MCAP", values);
            both("AVGDELVOL", "DELV", deliveries);
            both("AVGTRDTVR", "TRD", trades);
            both("AVGTRDTVR", "VAL", turnover);
            const std::string exchange = std::string(1, letter) + (nse ? "N" : "B");
            tables["AVGVOL"]
                .set(exchange + "SUMVOL", volume)
                .set(exchange + (letter == 'Y' ? "AVGMVOL" : "AVGVOL"), volume / days)
                .set(exchange + "NODAYS", days);
        }
    }
    for (const char* name : {"AVGCLSMCP", "AVGDELVOL", "AVGTRDTVR", "AVGVOL"})
        tables[name].insert();
}

void writeDeliveries(Tables& tables, const Subject& subject)
{
    const PriceSeries& prices = subject.prices;
    for (const bool nse : {false, true}) {
        const std::vector<Quote>& quotes = nse ? prices.nse : prices.bse;
        Table& table = tables[nse ? "NSE_DELIVERY" : "BSE_DELIVERY"];
        // Starts at the last 120 quotes. The minimum keeps the unsigned subtraction from wrapping
        // round when there are fewer.
        for (std::size_t i = quotes.size() - std::min<std::size_t>(quotes.size(), 120); i < quotes.size();
             ++i) {
            const double volume = quotes[i].traded ? quotes[i].volume : 0;
            const double part = delivered(subject.company, prices.first + i, volume);
            table.set("CO_CODE", subject.company.code)
                .set(nse ? "TR_DATE" : "DATE", subject.market.days[prices.first + i]);
            table.set("QTY_TRADED", volume).set("QTY_DELIVE", part);
            // Without volume there is no percentage, since it would divide zero by zero.
            if (volume > 0)
                table.set("CHANGE_PER", part / volume * 100);
            table.insert();
        }
    }
}

// How the share moved with the leading index in the year before each balance sheet.
void writeBeta(Tables& tables, const Subject& subject)
{
    const PriceSeries& prices = subject.prices;
    const std::vector<Quote>& quotes = prices.main();
    for (const Period period : subject.summary.years) {
        std::vector<std::pair<double, double>> moves;
        // Starts at the second quote, so that day - 1 is a valid position in the index even when
        // the company is quoted from the first market day.
        for (std::size_t i = 1; i < quotes.size(); ++i) {
            const std::size_t day = prices.first + i;
            const Date date = subject.market.days[day];
            // The window is open at its start and closed at its end: for 200303 it runs from 1
            // April 2002 to 31 March 2003.
            if (date > lastDay(addMonths(period, -12)) && date <= lastDay(period))
                moves.emplace_back(quotes[i].change,
                                   (subject.leadingIndex[day] / subject.leadingIndex[day - 1] - 1) * 100);
        }
        // Fewer than 60 days say too little about a year, so the period gets no row.
        if (moves.size() < 60)
            continue;
        double share = 0, index = 0, together = 0, alone = 0;
        for (const auto& [x, y] : moves) {
            share += x / double(moves.size());
            index += y / double(moves.size());
        }
        // Beta is covariance over variance; both would be divided by the same count, which is
        // therefore left out. Index moves of 1 and -1 with share moves of 2 and -2 give 4 / 2, a
        // beta of 2.
        for (const auto& [x, y] : moves) {
            together += (x - share) * (y - index);
            alone += (y - index) * (y - index);
        }
        tables["BETA"]
            .set("CO_CODE", subject.company.code)
            .set("YRC", period)
            .set("BETA", together / alone)
            .insert();
    }
}

void writeLatestResults(Tables& tables, const Subject& subject)
{
    const Summary& summary = subject.summary;
    if (summary.quarters.empty())
        return;
    Table& row = tables["LATRES"];
    row.set("CO_CODE", subject.company.code);
    const auto& quarters = subject.books.own.quarters;
    // The results that end with this quarter; nothing when one of them was not published.
    const auto result = [&](const std::string& prefix, Period last, int count) {
        Figures sum;
        int found = 0;
        // Takes the quarters of the 3 * count months up to the last one: four quarters to 200303
        // are 200206, 200209, 200212 and 200303. Each must also be in the summary to count as
        // published.
        for (const Accounts& quarter : quarters)
            if (quarter.period <= last && quarter.period > addMonths(last, -3 * count) &&
                std::find(summary.quarters.begin(), summary.quarters.end(), quarter.period) !=
                    summary.quarters.end()) {
                ++found;
                for (const auto& [name, value] : quarter.figures)
                    sum[name] = cents(sum[name] + value);
            }
        if (found != count)
            return;
        row.set(prefix + "YRC", last);
        if (count > 1)
            row.set(prefix + "NOM", count * 3);
        // Worked out from the sums, and before the loop below, which reads it as PBT.
        sum["PBTHYL"] = cents(sum["GPHYL"] - sum["DEPNHYL"]);
        for (const char* item : {"STO", "OINC", "OP", "INT", "GP", "DEPN", "PBT", "TAX", "NP"})
            row.set(prefix + item, sum[std::string(item) + "HYL"]);
        // Has to follow the loop, as it replaces the STO set there: a bank shows its total income
        // instead.
        if (subject.company.industry->kind == Industry::Kind::Bank)
            row.set(prefix + "STO", sum["TOTINCHYL"]);
        row.set(prefix + "DEFTAX", sum["DEFTAX"]);
    };
    const Period latest = summary.quarters.front();
    result("LQ", latest, 1);
    // 100 less is the same quarter of the year before, 200212 to 200112.
    result("PQ", latest - 100, 1);
    Period half = latest;
    // Steps back a quarter at a time to the end of a half-year. With a year that ends in March and
    // a latest quarter of 200212, 21 % 6 is 3, so it moves to 200209, where 18 % 6 is 0. Adding 12
    // keeps the difference positive. The loop ends only if the quarters lie whole quarters away
    // from the year's end.
    while ((half % 100 + 12 - subject.company.yearEnd) % 6 != 0)
        half = addMonths(half, -3);
    result("LFH", half, 2);
    result("PFH", addMonths(half, -6), 2);
    result("LFY", summary.years.front(), 4);
    result("PFY", summary.years.front() - 100, 4);
    row.insert();
}

void writeScoreBoard(Tables& tables, const Subject& subject)
{
    const Company& company = subject.company;
    const Summary& summary = subject.summary;
    const Figures& year = summary.latestYear;
    const std::vector<Quote>& quotes = subject.prices.main();
    const bool isNew = summary.quarters.size() < 5; // nothing to compare its results with
    if (!company.listedCompany() || quotes.empty() || summary.quarters.empty())
        return;
    const Quote& last = quotes.back();
    const double sales = year.get("STO") - year.get("EXD");
    const double units = year.get("EQC") / year.get("FV");
    const double profit = summary.lastFourQuarters.get("NPHYL");
    Table& row = tables["SCOREBOARD"];
    // Divides by the absolute value, so that a rise out of a loss counts as growth: from -10 to 5
    // is 150. Without an earlier profit or loss the column stays unset.
    const auto setGrowth = [&row](const char* name, const Figures& quarter, const Figures& before) {
        const double now = quarter.get("NPHYL"), then = before.get("NPHYL");
        if (then != 0)
            row.set(name, (now - then) / std::abs(then) * 100);
    };
    row.set("SNO", company.code)
        .set("CN", company.name)
        .set("YRC", summary.years.front())
        .set("EQC", year.get("EQC"));
    row.set("GBL", year.get("GBL"))
        .set("STO", sales)
        .set("NP", year.get("NP"))
        .set("PATS", year.get("NP") / sales * 100);
    row.set("DIVP", year.get("ANNDIVP")).set("CEPS", (year.get("NP") + year.get("DEPN")) / units);
    if (company.code != 53)
        row.set("BV", year.get("BV"));
    row.set("EPS", year.get("EPS")).set("CMPR", last.close);
    row.set("CMPRDATE", subject.market.days[subject.prices.first + quotes.size() - 1]);
    const PriceRange range = lastYear(quotes, subject.market, subject.prices.first);
    row.set("HI52", range.high).set("LO52", range.low).set("MKTCAP", last.capitalisation);
    // Multiples use the whole market value over the whole cash or profit, which needs no number of
    // shares. They are left out when the divisor isn't positive.
    const double cash = year.get("NP") + year.get("DEPN");
    if (cash > 0)
        row.set("PCEPS", last.capitalisation / cash);
    row.set("NPHY", year.get("NP"));
    if (year.get("NP") > 0)
        row.set("APE", last.capitalisation / year.get("NP"));
    row.set("QTRYRC", summary.quarters.front()).set("QTRSTO", summary.latestQuarter.get("STOHYL"));
    // This also guards quarters[1], which a company with a single quarter doesn't have.
    if (!isNew) {
        row.set("PQTRYRC", summary.quarters[1]);
        setGrowth("QTRGR", summary.latestQuarter, summary.quarterBefore);
        setGrowth("PQTRGR", summary.quarterBefore, summary.quarterTwoBefore);
    }
    if (!isNew && summary.hasFourQuarters) {
        row.set("RLFYSTO", summary.lastFourQuarters.get("STOHYL")).set("RLFYNP", profit);
        // The units come from the latest yearly accounts, so the adjustment is asked for the end
        // of that year.
        row.set("RLFYEPS", profit / (units * adjustment(company, lastDay(summary.years.front()))));
        if (profit > 0)
            row.set("RLFYPE", last.capitalisation / profit);
    }
    row.insert();
}

void writeTrailing(Tables& tables, const Subject& subject)
{
    const auto& quarters = subject.books.own.quarters;
    for (const Period period : subject.summary.quarters) {
        // The market value is that of the quarter's end, not today's; without a quote for it the
        // quarter has no row.
        const Quote* const quote = subject.prices.at(subject.market, lastDay(period));
        if (!quote)
            continue;
        double sales = 0, operating = 0, profit = 0, cash = 0;
        for (const Accounts& quarter : quarters)
            if (quarter.period <= period && quarter.period > addMonths(period, -12)) {
                sales += quarter.figures.get("STOHYL");
                operating += quarter.figures.get("OPHYL");
                profit += quarter.figures.get("NPHYL");
                cash += quarter.figures.get("NPHYL") + quarter.figures.get("DEPNHYL");
            }
        // Ends up with the last balance sheet not later than the quarter, as the years run from
        // old to new. Quarters before the first one fall back on it.
        const Figures* balance = &subject.books.own.years.front().figures;
        for (const Accounts& year : subject.books.own.years)
            if (year.period <= period)
                balance = &year.figures;
        const double worth = balance->get("SHARECAP") + balance->get("RESTOT");
        const double debt = balance->get("SLOAN") + balance->get("TOTOLOAN") - balance->get("CASH");
        Table& row = tables["TTMRATIOS"];
        row.set("CO_CODE", subject.company.code).set("YRC", period);
        // A loss or a negative worth would give a meaningless multiple, so its column is left
        // unset.
        const auto ratio = [&](const char* name, double above, double below) {
            if (below > 0)
                row.set(name, above / below);
        };
        ratio("TTMPE", quote->capitalisation, profit);
        ratio("TTMPCE", quote->capitalisation, cash);
        ratio("TTMPBV", quote->capitalisation, worth);
        // Debt is net of cash and can lower the value: 500 of capitalisation, 120 of loans and 20
        // of cash make 600, which over 60 of operating profit is 10.
        ratio("TTMEVPBIDT", quote->capitalisation + debt, operating);
        ratio("TTMMCAPSTO", quote->capitalisation, sales);
        row.insert();
    }
}

} // namespace

// No step reads what another one wrote, so their order is free. Each checks for itself whether the
// company has the quotes or results it needs.
void writeLatest(Tables& tables, const Subject& subject)
{
    writeLatestResults(tables, subject);
    writeScoreBoard(tables, subject);
    writeTrailing(tables, subject);
    writeBeta(tables, subject);
    writeAverages(tables, subject);
    writeDeliveries(tables, subject);
}
