#include "core/database/record_set.h"
#include "reports/screen_registry.h"
#include "sector/lists/sector_list.h"
#include "sector/sector_links.h"

// What a sector makes and uses, and what that costs.

namespace {

const char* const Prices = R"(
SELECT M.COMMODITYCODE, M.COMMODITYNAME MAINNAME, U.UNIQUECOMMCODE, U.COMMODITYNAME, U.UNIT, U.CURRNAME, V.CDDATE,
    V.CDDATA, V.PMDATAVAR, V.PQDATAVAR, V.PHDATAVAR, V.PYDATAVAR
FROM (SELECT DISTINCT COMMODITYCODE FROM COMMSECTORLINKS WHERE SECTORCODE = :CODE) S
JOIN COMMODITYMASTER_KIV M ON M.COMMODITYCODE = S.COMMODITYCODE
JOIN COMMMASTLINKS L ON L.COMMODITYCODE = M.COMMODITYCODE
JOIN UNIQCOMMMAST U ON U.UNIQUECOMMCODE = L.UNIQUECOMMCODE
JOIN CDTYVAR V ON V.UNIQUECOMMCODE = U.UNIQUECOMMCODE
ORDER BY V.CDDATE DESC, M.COMMODITYNAME, U.COMMODITYNAME)";

const char* const Products = R"(
SELECT M.COMMODITYCODE, M.COMMODITYNAME FROM COMMSECTORLINKS L
JOIN COMMODITYMASTER_KIV M ON M.COMMODITYCODE = L.COMMODITYCODE
WHERE L.SECTORCODE = :CODE AND L.FR = :FR ORDER BY M.COMMODITYNAME)";

ScreenResult ShowSectorCommodityPrices(const ScreenRequest& request, Desk& desk)
{
    const auto openPrice = [](GridWindow& window, const FieldReader& record) {
        const Selection price = subjectOf(record, {}, "UNIQUECOMMCODE", "COMMODITYNAME");
        return openSeries(window.desk(), subjectOf(record, "COMMODITY", "COMMODITYCODE", "MAINNAME"), "PRICE",
                          {{"UNIQUECOMMCODE", price.code}}, price.name);
    };
    return showSectorList(
        {.sql = Prices,
         .fields = {commodityName("Main Commodity", "MAINNAME"),
                    {.heading = "Commodity Name",
                     .column = "COMMODITYNAME",
                     .open = openPrice,
                     .hint = linkHint("Commodity Price")},
                    {.heading = "Unit", .column = "UNIT", .align = Qt::AlignHCenter},
                    {.heading = "Currency", .column = "CURRNAME", .align = Qt::AlignHCenter},
                    {.heading = "Latest\nPrice\nDate",
                     .column = "CDDATE",
                     .pattern = "MMM yyyy",
                     .align = Qt::AlignRight},
                    figure("Latest\nPrice", "CDDATA"),
                    figure("1 Month\nVar(%)", "PMDATAVAR"),
                    figure("3 Month\nVar(%)", "PQDATAVAR"),
                    figure("6 Month\nVar(%)", "PHDATAVAR"),
                    figure("1 Year\nVar(%)", "PYDATAVAR")},
         .fixedColumns = 2,
         .missing = "-"},
        request, desk);
}

ScreenResult ShowSectorProducts(ScreenRequest request, Desk& desk)
{
    request.options["FR"] = request.hChild == "FINISHED PRODUCTS" ? "F" : "R";
    return showSectorList({.sql = Products, .fields = {commodityName("Commodity", "COMMODITYNAME")}}, request,
                          desk);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowSectorCommodityPrices", ShowSectorCommodityPrices);
    registry.add("ShowSectorProducts", ShowSectorProducts);
});

} // namespace
