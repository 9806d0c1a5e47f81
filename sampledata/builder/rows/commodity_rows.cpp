/*
 * Makes up prices, quantities and trade for each commodity from a few parameters per series and
 * writes them with their latest changes. Every Series is built first, because trade values need
 * the price series of the same commodity; then each row of the master list is sent to the writer
 * for its kind. The writers pass each value both to a table and to MonthlyFigures, from which the
 * row of latest figures is made. A last pass writes the general list of commodities from the same
 * series.
 */
#include "rows/commodity_rows.h"

#include "model/random.h"
#include "rows/latest_figures.h"
#include "source_files.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>

namespace {

using Row = std::map<std::string, std::string>;

// Months are counted back from the latest one.
std::set<int> monthsOf(const std::string& list)
{
    // "3,4,5" gives those three months, an empty text gives none, and a repeated number counts
    // once.
    std::set<int> months;
    std::istringstream numbers(list);
    for (std::string one; std::getline(numbers, one, ',');)
        months.insert(std::stoi(one));
    return months;
}

// From 200311 to 200402 it is 12 + 2 - 11 = 3 months. The result is negative if the first month is
// the later one.
int monthsBetween(Period earlier, Period later)
{
    return (later / 100 - earlier / 100) * 12 + later % 100 - earlier % 100;
}

// Four digits, as prices and quantities are told.
double rounded(double value)
{
    // The value must be above 0 for the logarithm. 12345.6 gives -1 places and becomes 12350;
    // 0.56789 gives 4 places and becomes 0.5679.
    const int places = 3 - int(std::floor(std::log10(value)));
    // The step stays a whole power of ten in both directions, as fractions such as 0.1 have no
    // exact binary form.
    const double step = std::pow(10, std::abs(places));
    return places < 0 ? std::round(value / step) * step : std::round(value * step) / step;
}

// One series, calculated backwards from its latest value, so that it ends at that value whatever
// its growth and wobble.
class Series
{
public:
    // The commodity is cut from code, so code must stay declared before it. Empty BEGINS or ENDS
    // keep the defaults: no early limit, and running up to the latest month.
    Series(const Row& row, const Span& span, std::uint64_t seed)
        : code(row.at("UNIQUECOMMCODE")), commodity(code.substr(0, 3)), latest(std::stod(row.at("LATEST"))),
          growth(std::stod(row.at("GROWTH")) / 100), lastPrice(span.lastPrice),
          lacks(monthsOf(row.at("LACKS")))
    {
        if (!row.at("BEGINS").empty())
            begins = std::stoi(row.at("BEGINS"));
        if (!row.at("ENDS").empty())
            ends = std::stoi(row.at("ENDS"));
        // The random stream follows from the code alone, so adding or reordering other series
        // leaves this one unchanged.
        std::uint64_t stream = 0;
        for (const char letter : code)
            stream = stream * 64 + std::uint64_t(letter);
        Random random(seed, stream);
        wobble.resize(std::size_t((span.lastPrice - span.firstPrice).count()) + 1);
        // Each day keeps 97 percent of the wobble next to it, so deviations fade instead of piling
        // up. Day 0 stays at 0, which leaves the latest value untouched.
        for (std::size_t day = 1; day < wobble.size(); ++day)
            wobble[day] = .97 * wobble[day - 1] + .005 * random.normal();
    }

    bool has(Period month) const
    {
        // Both limits are included: with begins 24 and ends 3 the series runs from 24 months ago
        // to 3 months ago, except for the months in lacks.
        const int ago = monthsBetween(month, periodOf(lastPrice));
        return ago <= begins && ago >= ends && !lacks.contains(ago);
    }

    double priceOn(Date day) const
    {
        // Days after the last price count as the last one. This happens when the end of a month is
        // asked for that is nearly over.
        const std::size_t ago = std::size_t(std::max(0, int((lastPrice - day).count())));
        const double years = double(ago) / 365;
        // The phase depends on the commodity's letters, so different commodities swing at
        // different times while all series of one swing together.
        const double phase = commodity[0] * 1.7 + commodity[1] * .9 + commodity[2] * .4;
        // Trend, slow swing and wobble are multiplied. With a latest value of 1100 and growth of
        // 10 percent, the trend 365 days back is 1000. Subtracting sin(phase) makes the swing
        // nothing on the last day, and days before the wobble begins use its oldest entry.
        return rounded(latest * std::pow(1 + growth, -years) *
                       std::exp(.12 * (std::sin(phase + years * 2.1) - std::sin(phase)) +
                                wobble[std::min(ago, wobble.size() - 1)]));
    }

    // Like priceOn, but by month and with a season that repeats each year: 3 months back it adds 7
    // percent, 12 months back nothing. The wobble is read at 30 days a month.
    double quantityIn(Period month, Period last) const
    {
        const int ago = monthsBetween(month, last);
        const double years = ago / 12.;
        return rounded(latest * std::pow(1 + growth, -years) *
                       (1 + .07 * std::sin(years * 2 * std::numbers::pi)) *
                       std::exp(wobble[std::min(std::size_t(ago * 30), wobble.size() - 1)]));
    }

    std::string code;
    std::string commodity;

private:
    double latest;
    double growth; // a year
    Date lastPrice;
    // Months ago, as are ends and lacks.
    int begins = 100000;
    int ends = 0;
    std::set<int> lacks;
    std::vector<double> wobble; // by days before the last one
};

// Writes series into the tables, and keeps the first and last month that monthly quantities cover.
class CommodityRows
{
public:
    // Two days are added so that a month with at most one day left counts as over: a last price on
    // 29 June reaches 1 July and gives June, while 28 June gives May.
    CommodityRows(Tables& tables, const Span& span)
        : tables(tables), span(span), first(periodOf(span.firstPrice)),
          last(addMonths(periodOf(span.lastPrice + std::chrono::days(2)), -1))
    {
    }

    // Returns what it wrote, by month, so that the caller can make the latest row from the same
    // values and gaps.
    MonthlyFigures writePrices(const char* table, const Series& series, const std::string& frequency)
    {
        MonthlyFigures months;
        for (const Date day : daysOf(frequency)) {
            if (!series.has(periodOf(day)))
                continue;
            write(table, series, day, series.priceOn(day));
            months.add(day, series.priceOn(day));
        }
        return months;
    }

    // The month is a parameter so that an earlier month's state can be written too.
    void writeLatestPrice(const char* table, const Series& series, const MonthlyFigures& months, Period month)
    {
        Table& row = tables[table];
        row.set("UNIQUECOMMCODE", series.code).set("CDDATE", months.lastDay(month));
        months.writeMeans(row, {"CDDATA", {"PMDATAVAR", "PQDATAVAR", "PHDATAVAR", "PYDATAVAR"}}, month);
        row.insert();
    }

    void writeLatestIndex(const Series& series, const MonthlyFigures& months)
    {
        Table& row = tables["WPIVAR"];
        row.set("UNIQUECOMMCODE", series.code).set("CDDATE", months.lastDay(months.latest()));
        months.writeMeans(row, {"CDWPI", {"PMWPIVAR", "PQWPIVAR", "PHWPIVAR", "PYWPIVAR"}}, months.latest());
        row.insert();
    }

    // Quantities go through writeSums where prices use writeMeans, since they add up over months.
    // Gaps aren't looked at here: has() is not asked.
    void writeQuantities(const char* table, const Series& series)
    {
        MonthlyFigures months;
        for (Period month = first; month <= last; month = addMonths(month, 1)) {
            write(table, series, lastDay(month), series.quantityIn(month, last));
            months.add(lastDay(month), series.quantityIn(month, last));
        }
        Table& row = tables["CSOPRODVAR"];
        row.set("UNIQUECOMMCODE", series.code).set("CMDATE", months.lastDay(months.latest()));
        months.writeSums(row, {"CMDATA", {"PMVAR", "PQVAR", "PHVAR", "PYVAR"}}, months.latest());
        row.insert();
    }

    // Splits each month's quantity among the partners and values it at the price on the month's
    // last day. A quantity of 5000 at 12000 rupees is 60 million rupees, or 6 crores. Because each
    // partner varies and is rounded separately, the parts needn't add up to the whole.
    void writeTrade(const char* table, const Series& series, const Series& price,
                    const std::vector<Row>& partners)
    {
        const bool areExports = std::string(table) == "FTCOMEXPDATA_KIV";
        Trade all;
        for (const Row& partner : partners) {
            Trade one;
            const std::set<int> lacks = monthsOf(partner.at("LACKS"));
            const double share = std::stod(partner.at("SHARE")) / 100;
            for (Period month = first; month <= last; month = addMonths(month, 1)) {
                const int ago = monthsBetween(month, last);
                if (lacks.contains(ago))
                    continue;
                // The share takes part in the sine, so partners with different shares vary at
                // different speeds. In the last month the sine is 0 and the plain share applies.
                const double quantity =
                    std::round(series.quantityIn(month, last) * share * (1 + .1 * std::sin(ago * share * 7)));
                // In crores.
                const double value = std::round(quantity * price.priceOn(lastDay(month)) / 1e5) / 100;
                // Every amount counts both for this partner and for the total over all partners.
                for (Trade* trade : {&all, &one}) {
                    trade->quantities.add(lastDay(month), quantity);
                    trade->values.add(lastDay(month), value);
                }
                tables[table]
                    .set("COMMODITYCODE", series.commodity)
                    .set("UNIQUECOMMCODE", series.code)
                    .set("COUNTRY", partner.at("COUNTRY"))
                    .set("YRC", month)
                    .set("QTY", quantity)
                    .set("VAL", value)
                    .insert();
            }
            // Latest figures by country are kept for exports only. COUNTRY is set on the row
            // first; writeLatestTrade then fills in the rest and inserts it.
            if (areExports)
                writeLatestTrade(tables["FTCOMCTREXPVAR"].set("COUNTRY", partner.at("COUNTRY")), "LMDATE",
                                 series, one);
        }
        if (areExports)
            writeLatestTrade(tables["FTCOMEXPVAR"], "LMDATE", series, all);
        else
            writeLatestTrade(tables["FTCOMIMPVAR"], "DATE", series, all);
    }

    // The same for the list of all commodities. It doesn't tell prices from quantities, so each has a code.
    void writeListed(int code, const std::string& name, const Series& price, const Series* production)
    {
        const auto add = [this](int series, const std::string& title, const char* type, const char* unit) {
            tables["CDTYMAS"].set("COMMCODE", series).set("COMMNAME", title).insert();
            tables["CDTYPROD"].set("COMMCODE", series).set("TYPE", type).set("UNIT", unit).insert();
        };
        const auto addValue = [this](int series, Date day, double value) {
            tables["CDTYDATA"].set("COMMCODE", series).set("DATE", day).set("DATA", value).insert();
        };
        add(code, name, "P", "Rs. per tonne");
        // Only months whose last day has a price or lies before the last price are listed, so a
        // running month is left out.
        for (Period month = first; lastDay(month) <= span.lastPrice; month = addMonths(month, 1))
            addValue(code, lastDay(month), price.priceOn(lastDay(month)));
        if (!production)
            return;
        // Production takes the price's code plus 100. Codes count up from 101, so the two ranges
        // stay apart for up to 100 commodities.
        add(code + 100, name, "Q", "Thousand tonnes");
        for (int ago = 0; ago < span.years; ++ago) {
            double year = 0;
            // Adds the twelve months that end with the year: for a last year of 200403 and ago 1
            // these run from 200303 back to 200204.
            for (int month = 0; month < 12; ++month)
                year += production->quantityIn(addMonths(span.lastYear - 100 * ago, -month), last);
            addValue(code + 100, lastDay(span.lastYear - 100 * ago), std::round(year * 100) / 100);
        }
    }

private:
    struct Trade
    {
        MonthlyFigures quantities, values;
    };

    // Expects a row whose further key columns, if any, are set already. One month serves both
    // quantities and values, as they are always added together.
    static void writeLatestTrade(Table& row, const char* date, const Series& series, const Trade& trade)
    {
        const Period month = trade.values.latest();
        row.set("UNIQUECOMMCODE", series.code).set(date, trade.values.lastDay(month));
        trade.quantities.writeSums(row, {"LMQTY", {"PMQTYVAR", "3MQTYVAR", "6MQTYVAR", "1YQTYVAR"}}, month);
        trade.values.writeSums(row, {"LMVAL", {"PMVALVAR", "3MVALVAR", "6MVALVAR", "1YVALVAR"}}, month);
        row.insert();
    }

    // Weeks end on Friday; the running month is told by what its last day so far has brought.
    std::vector<Date> daysOf(const std::string& frequency) const
    {
        std::vector<Date> days = tradingDays(span.firstPrice, span.lastPrice);
        // A Friday that isn't a trading day is not replaced by another day, so that week has no
        // row.
        if (frequency == "W")
            std::erase_if(days, [](Date day) { return std::chrono::weekday(day) != std::chrono::Friday; });
        if (frequency == "M") {
            days.clear();
            for (Period month = first; month <= periodOf(span.lastPrice); month = addMonths(month, 1))
                days.push_back(std::min(lastDay(month), span.lastPrice));
        }
        return days;
    }

    void write(const char* table, const Series& series, Date day, double value)
    {
        tables[table]
            .set("COMMODITYCODE", series.commodity)
            .set("UNIQUECOMMCODE", series.code)
            .set("CDDATE", day)
            .set("CDDATA", value)
            .insert();
    }

    Tables& tables;
    const Span& span;
    Period first;
    // The constructor derives it from the last price, and all quantities count their months back
    // from it.
    Period last; // month that is over, or nearly so
};

} // namespace

void writeCommodities(Tables& tables, const Span& span, const std::filesystem::path& source,
                      std::uint64_t seed)
{
    std::map<std::string, Series> all;
    // A repeated code keeps its first row.
    for (const Row& row : readRows(source / "commodities/series.tsv"))
        all.emplace(row.at("UNIQUECOMMCODE"), Series(row, span, seed));
    // The key joins both codes, such as STL and EXP to STLEXP.
    std::map<std::string, std::vector<Row>> partners; // by commodity and direction
    for (const Row& row : readRows(source / "commodities/partners.tsv"))
        partners[row.at("COMMODITYCODE") + row.at("DATATYPECODE")].push_back(row);

    CommodityRows rows(tables, span);
    for (const Row& row : readRows(source / "rows/UNIQCOMMMAST.tsv")) {
        const auto found = all.find(row.at("UNIQUECOMMCODE"));
        // Listed codes without a series are passed over.
        if (found == all.end())
            continue;
        const Series& series = found->second;
        const std::string& kind = row.at("DATATYPECODE");
        // Looked up for every kind, so each commodity with a series needs one ending in P01;
        // otherwise at() throws.
        const Series& price = all.at(series.commodity + "P01");
        if (kind == "PRC") {
            const MonthlyFigures months = rows.writePrices("CDTYDATA_KIV", series, row.at("PERIOD"));
            rows.writeLatestPrice("CDTYVAR", series, months, months.latest());
            if (series.code == "STLP01") // told twice, also as it was a month before
                rows.writeLatestPrice("CDTYVAR", series, months, addMonths(months.latest(), -1));
        } else if (kind == "INT") {
            const MonthlyFigures months = rows.writePrices("INTCDTYDATA_KIV", series, row.at("PERIOD"));
            rows.writeLatestPrice("INTCDTYVAR", series, months, months.latest());
        } else if (kind == "WPI") {
            rows.writeLatestIndex(series, rows.writePrices("WPIDATA_KIV", series, row.at("PERIOD")));
        } else if (kind == "PRD") {
            rows.writeQuantities("CSOPRODDATA_KIV", series);
        } else {
            // Any kind not named above is written as an import unless it is EXP. Without partners
            // the list is empty and no monthly trade rows arise.
            rows.writeTrade(kind == "EXP" ? "FTCOMEXPDATA_KIV" : "FTCOMIMPDATA_KIV", series, price,
                            partners[series.commodity + kind]);
        }
    }

    // Sorting by name makes the codes given below follow the alphabet, so a new name shifts the
    // codes of those after it.
    std::map<std::string, std::string> names;
    for (const Row& row : readRows(source / "rows/COMMODITYMASTER_KIV.tsv"))
        names.emplace(row.at("COMMODITYNAME"), row.at("COMMODITYCODE"));
    int code = 100;
    for (const auto& [name, commodity] : names) {
        // Production is optional, unlike the price.
        const auto production = all.find(commodity + "D01");
        rows.writeListed(++code, name, all.at(commodity + "P01"),
                         production == all.end() ? nullptr : &production->second);
    }
}
