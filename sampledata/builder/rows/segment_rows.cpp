#include "rows/segment_rows.h"

#include <algorithm>

namespace {

constexpr int mostSegments = 10;

struct Segments
{
    int kind; // 1 product, 2 geographical
    std::vector<std::string> names;
    std::vector<double> parts; // of the sales
};

std::vector<Segments> segmentsOf(const Company& company)
{
    const Industry& industry = *company.industry;
    std::vector<Segments> result;
    if (industry.products.size() > 1) {
        Segments products{1, {}, productParts(company)};
        double others = 1;
        for (std::size_t i = 0; i < products.parts.size(); ++i) {
            products.names.push_back(industry.products[i].name);
            others -= products.parts[i];
        }
        products.names.push_back("Others");
        products.parts.push_back(others);
        result.push_back(products);
    }
    if (industry.exports >= .15)
        result.push_back({2, {"India", "Rest of the World"}, {1 - industry.exports, industry.exports}});
    return result;
}

// Cuts a figure into the segments' parts, the rounding left to the last. With a tilt, some get more than
// their part.
std::vector<double> cut(double total, const std::vector<double>& parts, double tilt)
{
    std::vector<double> weights;
    double whole = 0;
    for (std::size_t i = 0; i < parts.size(); ++i) {
        weights.push_back(parts[i] * (i % 2 ? 1 - tilt : 1 + tilt));
        whole += weights.back();
    }
    std::vector<double> result;
    double left = total;
    for (std::size_t i = 0; i + 1 < parts.size(); ++i) {
        result.push_back(cents(total * weights[i] / whole));
        left -= result.back();
    }
    result.push_back(cents(left));
    return result;
}

void setSegments(Table& table, const std::string& names, const std::string& values, const Segments& segments,
                 const std::vector<double>& figures)
{
    for (int i = 0; i < mostSegments; ++i) {
        const bool used = i < int(figures.size());
        if (used && !names.empty())
            table.set(names + std::to_string(i + 1), segments.names[std::size_t(i)]);
        table.set(values + std::to_string(i + 1), used ? figures[std::size_t(i)] : 0);
    }
}

// Segment results before what belongs to no segment.
struct Totals
{
    double sales;
    double between; // sold from one segment to another
    double profit;
    double unallocated;
};

Totals totals(double sales, double operating, double depreciation, double otherIncome)
{
    const double unallocated = cents(sales * .012);
    return {cents(sales * 1.02), cents(cents(sales * 1.02) - sales),
            cents(operating - depreciation - otherIncome + unallocated), unallocated};
}

void writeResults(Tables& tables, const Subject& subject, const Books& books, const Segments& segments,
                  const std::string& table)
{
    std::vector<const Accounts*> published;
    for (const Accounts& quarter : books.quarters)
        if (std::find(subject.summary.quarters.begin(), subject.summary.quarters.end(), quarter.period) !=
            subject.summary.quarters.end())
            published.push_back(&quarter);

    const auto write = [&](const std::vector<const Accounts*>& quarters, const char* type, double kind) {
        Totals sum{};
        std::vector<double> sales(segments.parts.size());
        std::vector<double> profits(segments.parts.size());
        for (const Accounts* quarter : quarters) {
            const Figures& f = quarter->figures;
            const Totals one = totals(f.get("STOHYL"), f.get("OPHYL"), f.get("DEPNHYL"), f.get("OINCHYL"));
            sum = {cents(sum.sales + one.sales), cents(sum.between + one.between),
                   cents(sum.profit + one.profit), cents(sum.unallocated + one.unallocated)};
            const std::vector<double> ownSales = cut(one.sales, segments.parts, 0);
            const std::vector<double> ownProfits = cut(one.profit, segments.parts, .18);
            for (std::size_t i = 0; i < sales.size(); ++i) {
                sales[i] = cents(sales[i] + ownSales[i]);
                profits[i] = cents(profits[i] + ownProfits[i]);
            }
        }
        const Period period = quarters.back()->period;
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
        setSegments(row, "STOSEG", "STO", segments, sales);
        setSegments(row, "PBTSEG", "PBT", segments, profits);
        setSegments(row, "CAPSEG", "CAP", segments, cut(capital, segments.parts, .1));
        row.insert();
    };
    for (const Accounts* quarter : published)
        write({quarter}, "Q", quarter->figures.get("NOOFMONTHS"));
    for (const LongResult& result : longResults(books, published))
        write(result.quarters, result.kind <= 2 ? "H" : result.kind == 3 ? "F" : "9", result.kind);
}

void writeYears(Tables& tables, const Subject& subject, const Books& books, const Segments& segments,
                const std::string& sales, const std::string& assets)
{
    for (const Accounts& year : books.years) {
        if (std::find(subject.summary.years.begin(), subject.summary.years.end(), year.period) ==
            subject.summary.years.end())
            continue;
        const Figures& f = year.figures;
        const Totals sum = totals(cents(f.get("STO") - f.get("EXD")), f.get("GP") + f.get("INT"),
                                  f.get("DEPN"), f.get("OTHINC"));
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
            .set("OTHEXP", sum.unallocated)
            .set("PLOINC", f.get("OTHINC"));
        row.set("INT", f.get("INT")).set("NP", f.get("NP"));
        setSegments(row, "STOSEG", "STO", segments, cut(sum.sales, segments.parts, 0));
        setSegments(row, "", "PBIT", segments, cut(sum.profit, segments.parts, .18));
        row.insert();

        const double all = cents(f.get("FIXASSETS") + f.get("INVEST") + f.get("ADVAN") + f.get("TOTCASSET"));
        Table& other = begin(assets);
        other.set("CASASS", all)
            .set("CASLIAB", f.get("TOTCLIAB"))
            .set("CACAPEX", std::max(0., -f.get("BPOFA")));
        other.set("CADEPN", f.get("DEPN")).set("CANCEXP", cents(f.get("TEXMI") * .3));
        setSegments(other, "STOSEG", "SASS", segments, cut(all, segments.parts, .08));
        setSegments(other, "", "SLIAB", segments, cut(f.get("TOTCLIAB"), segments.parts, .08));
        other.insert();
    }
}

} // namespace

void writeSegments(Tables& tables, const Subject& subject)
{
    for (const Segments& segments : segmentsOf(subject.company)) {
        writeResults(tables, subject, subject.books.own, segments, "SEGMENTRESULT");
        writeYears(tables, subject, subject.books.own, segments, "FINSEG", "FINSEGCA");
        if (subject.books.group) {
            writeResults(tables, subject, *subject.books.group, segments, "CONSEGMENTRESULT");
            writeYears(tables, subject, *subject.books.group, segments, "CONSEG", "CONSEGCA");
        }
    }
}
