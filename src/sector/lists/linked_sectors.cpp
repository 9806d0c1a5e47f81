#include "core/database/record_set.h"
#include "reports/screen_registry.h"
#include "sector/lists/sector_list.h"

// Who makes and who uses a commodity: sectors, and companies with their latest year's quantities.

namespace {

const char* const Sectors = R"(
SELECT DISTINCT S.SECTORNAME, S.SECTORCODE FROM COMMSECTORLINKS L JOIN SECTORMASTER S ON S.SECTORCODE = L.SECTORCODE
WHERE L.COMMODITYCODE = :CODE ORDER BY S.SECTORNAME)";

// Values are in crores.
const char* const Users = R"(
SELECT M.CO_CODE, M.CO_NAME, P.PRNAME, P.YRC, P.UOM, P.QTY, P."VALUE" AMOUNT, P."VALUE" * 10000000 / NULLIF(P.QTY, 0) PRICE
FROM COMMUSERS L JOIN MASTER M ON M.CO_CODE = L.CO_CODE
JOIN RAWPROD P ON P.CO_CODE = L.CO_CODE AND P.PRCODEN = L.HSCODES
WHERE L.COMMODITYCODE = :CODE AND P.YRC = (SELECT MAX(N.YRC) FROM RAWPROD N WHERE N.CO_CODE = L.CO_CODE)
ORDER BY P."VALUE" DESC)";
const char* const Producers = R"(
SELECT M.CO_CODE, M.CO_NAME, P.PRNAME, P.YRC, P.UOM, P.SALEQTY QTY, P.SALEVAL AMOUNT, P.PER_SALE,
    P.SALEVAL * 10000000 / NULLIF(P.SALEQTY, 0) PRICE
FROM COMMPRODUCERS L JOIN MASTER M ON M.CO_CODE = L.CO_CODE
JOIN FINPROD P ON P.CO_CODE = L.CO_CODE AND P.PRCODEN = L.HSCODES
WHERE L.COMMODITYCODE = :CODE AND P.YRC = (SELECT MAX(N.YRC) FROM FINPROD N WHERE N.CO_CODE = L.CO_CODE)
ORDER BY P.SALEVAL DESC)";

ScreenResult ShowCommodityLinkedSectors(const ScreenRequest& request, Desk& desk)
{
    return showSectorList({.sql = Sectors, .fields = {sectorName("Sectors")}}, request, desk);
}

ScreenResult ShowCommodityUsersProducers(const ScreenRequest& request, Desk& desk)
{
    const bool areUsers = request.hChild == "USERS";
    QList<ListField> fields{companyName(),
                            {.heading = "Product Name", .column = "PRNAME"},
                            {.heading = "Year End", .column = "YRC"},
                            {.heading = "Unit", .column = "UOM"},
                            figure("Quantity", "QTY"),
                            figure("Value\nRs.Cr", "AMOUNT")};
    if (!areUsers)
        fields << figure("% Of Total Sales", "PER_SALE");
    fields << figure("Unit Price in Rs", "PRICE");
    return showSectorList(
        {.sql = areUsers ? Users : Producers, .fields = fields, .key = "CO_CODE", .missing = "NA"}, request,
        desk);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowCommodityLinkedSectors", ShowCommodityLinkedSectors);
    registry.add("ShowCommodityUsersProducers", ShowCommodityUsersProducers);
});

} // namespace
