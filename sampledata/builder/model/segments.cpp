/*
 * Divides a company's business into segments, by products, by markets and in one case by a third
 * scheme. segmentationsOf() builds the divisions once, with the periods in which a segment is
 * told; Segmentation::in() then picks those of one quarter and varies their parts. The special
 * cases hang on fixed company codes, so renumbering companies would move them to others.
 */
#include "model/segments.h"

#include <algorithm>
#include <cmath>

namespace {

struct Business
{
    const char* name;
    double part;
};

double earnsAt(std::size_t place)
{
    // Goes by place alone and repeats after ten, so a segment's figure changes when the order of
    // its table does.
    constexpr double earns[] = {1, -.8, .4, -.5, .7, -.3, .2, -1, .6, -.1};
    return earns[place % std::size(earns)];
}

std::vector<Segment> segmentsFrom(const std::vector<Business>& businesses)
{
    std::vector<Segment> segments;
    for (const Business& business : businesses)
        segments.push_back({business.name, business.part, earnsAt(segments.size())});
    return segments;
}

// The products of the industry, and what remains.
std::vector<Segment> productsOf(const Company& company)
{
    std::vector<Segment> segments;
    double others = 1;
    const std::vector<double> parts = productParts(company);
    for (std::size_t i = 0; i < parts.size(); ++i) {
        segments.push_back({company.industry->products[i].name, parts[i], earnsAt(i)});
        // What the products leave over goes to Others, so the parts add up to 1: parts of .5 and
        // .3 leave .2. The fixed tables below add up to 1 as well.
        others -= parts[i];
    }
    segments.push_back({"Others", others, earnsAt(parts.size())});
    return segments;
}

std::vector<Segment> businessesOf(const Company& company)
{
    if (company.industry->kind == Industry::Kind::Bank)
        return segmentsFrom({{"Treasury", .27},
                             {"Corporate Banking", .35},
                             {"Retail Banking", .31},
                             {"Other Banking Business", .07}});
    if (company.code == 29)
        return segmentsFrom({{"Bulk Carriers", .46}, {"Tankers", .34}, {"Offshore Services", .2}});
    if (company.code == 41)
        return segmentsFrom({{"Banking & Insurance", .47}, {"Retail", .31}, {"Manufacturing", .22}});
    if (company.code == 71)
        return segmentsFrom({{"Turbines & Generators", .24},
                             {"Boilers", .19},
                             {"Transformers", .13},
                             {"Switchgear", .09},
                             {"Electric Motors", .08},
                             {"Compressors", .07},
                             {"Rail Transport Equipment", .07},
                             {"Defence Equipment", .06},
                             {"Water Treatment", .04},
                             {"Renewable Energy", .03}});
    // With a single product there is nothing to divide; the empty list makes segmentationsOf()
    // leave out this division.
    return company.industry->products.size() > 1 ? productsOf(company) : std::vector<Segment>();
}

} // namespace

std::vector<Segment> Segmentation::in(Period quarter) const
{
    std::vector<Segment> found;
    for (std::size_t i = 0; i < segments.size(); ++i) {
        // Both ends count: a segment is still told in its last quarter.
        if (quarter < segments[i].first || segments[i].last < quarter)
            continue;
        found.push_back(segments[i]);
        // Shifts the part by up to 5 per cent either way, so the parts found needn't add up to 1.
        // The wave uses the place in segments, not in found, so a segment keeps its own when
        // another drops out.
        found.back().part *= 1 + .05 * std::sin(quarter + 2.3 * double(i)); // no two grow alike
    }
    if (quarter >= turned)
        std::reverse(found.begin(), found.end());
    return found;
}

std::vector<Segmentation> segmentationsOf(const Company& company, const Span& span)
{
    std::vector<Segmentation> result;
    if (Segmentation products{1, businessesOf(company)}; !products.segments.empty()) {
        if (company.code == 17) {
            // Needs at least two segments. These changes have to come before push_back(), which
            // stores a copy.
            products.segments[1].last = addMonths(span.lastYear, -6);
            products.segments.push_back({"Speciality Chemicals", .11, .9, addMonths(span.lastYear, -3)});
            products.turned = addMonths(span.lastYear, 3);
        }
        if (company.code == 23)
            products.untold = addMonths(span.lastQuarter, -3);
        result.push_back(products);
    }
    // Below 15 per cent of exports there is no division by markets; .2 would give India .8 and the
    // rest .2.
    if (const double exports = company.industry->exports; exports >= .15)
        result.push_back({2, segmentsFrom({{"India", 1 - exports}, {"Rest of the World", exports}})});
    if (company.code == 59)
        result.push_back(
            {3, segmentsFrom(
                    {{"Formulations - India", .38}, {"Formulations - Exports", .35}, {"Bulk Drugs", .27}})});
    return result;
}
