#include "rows/commodity_rows.h"

#include <array>
#include <cmath>

namespace {

struct Commodity
{
    const char* name;
    double price;      // rupees a tonne, now
    double production; // thousand tonnes a year, now
    double growth;     // of production
};
constexpr std::array commodities = {
    Commodity{"Aluminium", 204000, 4140, .05},  Commodity{"Caustic Soda", 38500, 4920, .03},
    Commodity{"Cement", 5100, 438000, .06},     Commodity{"Coal", 3350, 996000, .05},
    Commodity{"Copper", 731000, 540, .02},      Commodity{"Cotton", 152000, 5280, -.01},
    Commodity{"Crude Oil", 43800, 28800, -.02}, Commodity{"Natural Rubber", 171000, 852, .03},
    Commodity{"Steel", 49500, 139200, .07},     Commodity{"Sugar", 36200, 28200, .01}};

} // namespace

void writeCommodities(Tables& tables, const Span& span)
{
    // The table of values doesn't tell prices from quantities, so each series has a code of its own.
    const auto addSeries = [&tables](int code, const char* name, const char* type, const char* unit) {
        tables["CDTYMAS"].set("COMMCODE", code).set("COMMNAME", name).insert();
        tables["CDTYPROD"].set("COMMCODE", code).set("TYPE", type).set("UNIT", unit).insert();
    };
    const auto addValue = [&tables](int code, Date day, double value) {
        tables["CDTYDATA"].set("COMMCODE", code).set("DATE", day).set("DATA", value).insert();
    };
    int code = 100;
    for (const Commodity& one : commodities) {
        addSeries(++code, one.name, "P", "Rs. per tonne");
        for (Period month = periodOf(span.firstPrice); lastDay(month) <= span.lastPrice;
             month = addMonths(month, 1)) {
            const double years = double((span.lastPrice - lastDay(month)).count()) / 365;
            const double swing = 1 + .12 * std::sin(years * 2.1 + code) - .12 * std::sin(code);
            addValue(code, lastDay(month), std::round(one.price * std::pow(1.04, -years) * swing / 10) * 10);
        }
        const int quantities = code + 100;
        addSeries(quantities, one.name, "Q", "Thousand tonnes");
        for (int ago = 0; ago < span.years; ++ago)
            addValue(quantities, lastDay(span.lastYear - 100 * ago),
                     std::round(one.production * std::pow(1 + one.growth, -ago)));
    }
}
