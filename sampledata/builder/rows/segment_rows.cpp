#include "rows/segment_rows.h"

#include "model/segments.h"

#include <algorithm>

namespace {

constexpr int mostSegments = 10;

// What each segment has, in the order in which they are published.
using Shares = std::vector<std::pair<std::string, double>>;

// Cuts a figure into the segments' parts, the rounding left to the last. With a tilt, some get more than
// their part.
Shares cut(double total, const std::vector<Segment>& segments, double tilt)
{
    const auto weight = [tilt](const Segment& segment) { return segment.part * (1 + tilt * segment.earns); };
    double whole = 0;
    for (const Segment& segment : segments)
        whole += weight(segment);
    Shares result;
    double left = total;
    for (const Segment& segment : segments) {
        const bool isLast = &segment == &segments.back();
        result.emplace_back(segment.name, cents(isLast ? left : total * weight(segment) / whole));
        left -= result.back().second;
    }
    return result;
}

// Segments that have ended since follow those that are still there.
void add(Shares& sum, const Shares& earlier)
{
    for (const auto& [name, value] : earlier) {
        const auto same = std::find_if(sum.begin(), sum.end(),
                                       [&name](const auto& segment) { return segment.first == name; });
        if (same == sum.end())
            sum.emplace_back(name, value);
        else
            same->second = cents(same->second + value);
    }
}

void setSegments(Table& table, const std::string& names, const std::string& values, const Shares& shares)
{
    for (std::size_t i = 0; i < mostSegments; ++i) {
        const std::string number = std::to_string(i + 1);
        const bool used = i < shares.size();
        if (used && !names.empty())
            table.set(names + number, shares[i].first);
        table.set(values + number, used ? shares[i].second : 0);
    }
}

// What the segments have together, and what belongs to none of them.
struct Totals
{
    double sales = 0;
    double between = 0; // sold from one segment to another
    double profit = 0;
    double unallocated = 0;
    Shares ownSales = {};
    Shares ownProfits = {};
};

// Of some quarters, the latest one last.
Totals totals(const Segmentation& segmentation, const std::vector<const Accounts*>& quarters)
{
    Totals sum;
    for (auto quarter = quarters.rbegin(); quarter != quarters.rend(); ++quarter) {
        const Figures& f = (*quarter)->figures;
        const double net = f.get("STOHYL");
        const double sales = cents(net * 1.02);
        const double unallocated = cents(net * .012);
        const double profit = cents(f.get("OPHYL") - f.get("DEPNHYL") - f.get("OINCHYL") + unallocated);
        const std::vector<Segment> segments = segmentation.in((*quarter)->period);
        sum.sales = cents(sum.sales + sales);
        sum.between = cents(sum.between + cents(sales - net));
        sum.profit = cents(sum.profit + profit);
        sum.unallocated = cents(sum.unallocated + unallocated);
        add(sum.ownSales, cut(sales, segments, 0));
        add(sum.ownProfits, cut(profit, segments, .18));
    }
    return sum;
}

void writeResults(Tables& tables, const Subject& subject, const Books& books, const Segmentation& segments,
                  const std::string& table)
{
    std::vector<const Accounts*> published;
    for (const Accounts& quarter : books.quarters)
        if (std::find(subject.summary.quarters.begin(), subject.summary.quarters.end(), quarter.period) !=
            subject.summary.quarters.end())
            published.push_back(&quarter);

    const auto write = [&](const std::vector<const Accounts*>& quarters, const char* type, double kind) {
        const Period period = quarters.back()->period;
        const Totals sum = totals(segments, quarters);
        const Figures* balance = &books.years.front().figures;
        for (const Accounts& year : books.years)
            if (year.period <= period)
                balance = &year.figures;
        const double capital = cents(balance->get("SHARECAP") + balance->get("RESTOT") +
                                     balance->get("SLOAN") + balance->get("TOTOLOAN"));

        Table& row = tables[table];
        row.set("CO_CODE", subject.company.code)
            .set("YRC", period)
            .set("RTYPE", type)
            .set("SEGTYPE", segments.kind);
        row.set("NOOFMONTHS", kind)
            .set("STO", sum.sales)
            .set("ISR", sum.between)
            .set("NSTO", cents(sum.sales - sum.between));
        row.set("PBT", sum.profit).set("OTHEXP", sum.unallocated).set("CAPEMP", capital);
        setSegments(row, "STOSEG", "STO", sum.ownSales);
        setSegments(row, "PBTSEG", "PBT", sum.ownProfits);
        setSegments(row, "CAPSEG", "CAP", cut(capital, segments.in(period), .1));
        row.insert();
    };
    for (const Accounts* quarter : published)
        if (quarter->period != segments.untold)
            write({quarter}, "Q", quarter->figures.get("NOOFMONTHS"));
    for (const LongResult& result : longResults(books, published))
        write(result.quarters, result.kind <= 2 ? "H" : result.kind == 3 ? "F" : "9", result.kind);
}

void writeYears(Tables& tables, const Subject& subject, const Books& books, const Segmentation& segments,
                const std::string& sales, const std::string& assets)
{
    for (const Accounts& year : books.years) {
        if (std::find(subject.summary.years.begin(), subject.summary.years.end(), year.period) ==
            subject.summary.years.end())
            continue;
        std::vector<const Accounts*> quarters;
        for (const Accounts& quarter : books.quarters)
            if (quarter.period > addMonths(year.period, -year.months) && quarter.period <= year.period)
                quarters.push_back(&quarter);
        const Figures& f = year.figures;
        const Totals sum = totals(segments, quarters);
        const auto begin = [&](const std::string& name) -> Table& {
            Table& row = tables[name];
            return row.set("CO_CODE", subject.company.code)
                .set("YRC", year.period)
                .set("SEGTYPE", segments.kind)
                .set("NOM", year.months);
        };
        Table& row = begin(sales);
        row.set("STO", sum.sales)
            .set("ISR", sum.between)
            .set("NSTO", cents(sum.sales - sum.between))
            .set("PBIT", sum.profit);
        row.set("EOIE", cents(f.get("PYADJ") + f.get("EXTRAITEM")))
            .set("OTHEXP", -sum.unallocated)
            .set("PLOINC", f.get("OTHINC"));
        row.set("INT", f.get("INT")).set("NP", f.get("NP"));
        setSegments(row, "STOSEG", "STO", sum.ownSales);
        setSegments(row, "", "PBIT", sum.ownProfits);
        row.insert();

        const double all = cents(f.get("FIXASSETS") + f.get("INVEST") + f.get("ADVAN") + f.get("TOTCASSET"));
        const std::vector<Segment> last = segments.in(year.period);
        Table& other = begin(assets);
        other.set("CASASS", all)
            .set("CASLIAB", f.get("TOTCLIAB"))
            .set("CACAPEX", std::max(0., -f.get("BPOFA")));
        other.set("CADEPN", f.get("DEPN")).set("CANCEXP", cents(f.get("TEXMI") * .3));
        setSegments(other, "STOSEG", "SASS", cut(all, last, .08));
        setSegments(other, "", "SLIAB", cut(f.get("TOTCLIAB"), last, .08));
        other.insert();
    }
}

} // namespace

void writeSegments(Tables& tables, const Subject& subject)
{
    for (const Segmentation& segments : segmentationsOf(subject.company, subject.span)) {
        writeResults(tables, subject, subject.books.own, segments, "SEGMENTRESULT");
        writeYears(tables, subject, subject.books.own, segments, "FINSEG", "FINSEGCA");
        if (subject.books.group) {
            if (subject.company.groupResults)
                writeResults(tables, subject, *subject.books.group, segments, "CONSEGMENTRESULT");
            writeYears(tables, subject, *subject.books.group, segments, "CONSEG", "CONSEGCA");
        }
    }
}
