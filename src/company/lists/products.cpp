#include "core/database/field_reader.h"
#include "reports/desk.h"
#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"
#include "reports/screen_request.h"
#include "reports/windows/grid_window.h"

namespace {

const char* const AllProducts = "Main Screen";

ListChoice chooseProduct(const QString& table)
{
    return {.list = "scbcombo3",
            .option = "product",
            .prompt = "Select Product",
            .entries = {AllProducts},
            .sql = "SELECT DISTINCT PRNAME, PRCODEN FROM " + table + " WHERE CO_CODE = :CODE"};
}

// Who else makes the product, or consumes it. The company list stays on the company that led there.
ScreenResult showCompanies(GridWindow& window, const FieldReader& product)
{
    ScreenRequest request;
    request.module = "PRODUCT";
    request.hParent = request.dParent = "PRODUCTS";
    request.hChild = request.dChild = "COMPANIES";
    request.code = product.FieldByNameAsString("PRCODEN").trimmed();
    request.coName = product.FieldByNameAsString("PRNAME").trimmed();
    request.entry = window.origin().entry;
    request.options.insert("list", window.identity().hChild == "FINISHED PRODUCTS" ? "Finished Products"
                                                                                   : "Raw Materials");
    return window.desk().open(request);
}

// What a company makes. Values are in crores, prices in rupees.
const ListScreen FinishedProducts{
    .sql = R"(
        SELECT PRNAME, PRCODEN, YRC, UOM, PER_SALE, IIF(INST <> 0, PRODN * 100 / INST, 0) AS UTILISED,
               INST, PRODN, SALEQTY, SALEVAL, IIF(SALEQTY <> 0, SALEVAL * 10000000 / SALEQTY, 0) AS PRICE
        FROM FINPROD WHERE CO_CODE = :CODE ORDER BY YRC DESC, PER_SALE DESC)",
    .fields = {{.column = "PRNAME", .open = showCompanies},
               {.column = "PRCODEN", .align = Qt::AlignRight},
               {.column = "YRC"},
               {.column = "UOM", .align = Qt::AlignRight},
               {.column = "PER_SALE", .pattern = "0.00"},
               {.column = "UTILISED", .pattern = "0.00", .zero = "0"},
               {.column = "INST", .pattern = "0.##"},
               {.column = "PRODN", .pattern = "0"},
               {.column = "SALEQTY", .pattern = "0"},
               {.column = "SALEVAL", .pattern = "0.00"},
               {.column = "PRICE", .pattern = "0.00", .zero = "0"}},
    .periodField = "YRC",
    .missing = "0",
    .choices = {chooseProduct("FINPROD")},
};

// What it consumes.
const ListScreen RawMaterials{
    .sql = R"(
        SELECT PRNAME, PRCODEN, YRC, UOM, QTY, "VALUE", IIF(QTY <> 0, "VALUE" * 10000000 / QTY, NULL) AS PRICE
        FROM RAWPROD WHERE CO_CODE = :CODE ORDER BY YRC DESC, "VALUE" DESC)",
    .fields = {{.column = "PRNAME", .open = showCompanies},
               {.column = "PRCODEN", .align = Qt::AlignRight},
               {.column = "YRC"},
               {.column = "UOM", .align = Qt::AlignRight},
               {.column = "QTY", .pattern = "0"},
               {.column = "VALUE", .pattern = "0.00"},
               {.column = "PRICE", .pattern = "0.00"}},
    .periodField = "YRC",
    .missing = "0",
    .choices = {chooseProduct("RAWPROD")},
};

// One product over the years. It may have changed its name or its code meanwhile.
ListScreen historyOf(ListScreen list)
{
    list.sql = "SELECT * FROM (" + list.sql +
               ") WHERE PRCODEN = :PRODUCTCODE OR PRNAME = :PRODUCT ORDER BY YRC DESC";
    list.fields.first().open = {}; // it heads the columns
    for (ListField& field : list.fields) {
        if (!field.pattern.isEmpty())
            field.pattern = "0.00";
    }
    list.missing = "NA";
    list.sections = {"PRNAME", "PRCODEN"};
    list.recordsAcross = true;
    return list;
}

// The list, or the history of the product that the user picked in it.
ScreenRegistry::Opener listOr(const QString& history, const ListScreen& list)
{
    return [history, &list](const ScreenRequest& asked, Desk& desk) {
        ScreenRequest request = asked;
        const QString product = request.options.value("product").toString();
        if (!product.isEmpty() && product != AllProducts)
            return desk.run(history, request);
        request.options.remove("product");
        request.options.remove("productCode");
        return list(request, desk);
    };
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowFinishedProducts", listOr("ShowFinishedProductHistory", FinishedProducts));
    registry.add("ShowFinishedProductHistory", historyOf(FinishedProducts));
    registry.add("ShowRawMaterials", listOr("ShowRawMaterialHistory", RawMaterials));
    registry.add("ShowRawMaterialHistory", historyOf(RawMaterials));
});

} // namespace
