#include "company/lists/all_companies.h"
#include "core/database/connection.h"
#include "core/session/session.h"
#include "reports/list/list_grid.h"
#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"
#include "reports/screen_request.h"

namespace {

const QString Products = "Products", Prices = "Commodity Price", Production = "Commodity Production";

// Each list begins with what it asks for.
const QString Ask = "Select a";

// Who consumes a product, or any product of its group.
const ListScreen Consumers{
    .sql = R"(
        SELECT M.CO_NAME, R.YRC, R.PRNAME, R.PRCODEN, R.UOM, COALESCE(R.QTY, 0) AS QUANTITY,
               COALESCE(R."VALUE", 0) AS AMOUNT, R."VALUE" * 10000000 / NULLIF(R.QTY, 0) AS COST
        FROM RAWPROD R JOIN MASTER M ON M.CO_CODE = R.CO_CODE
        WHERE R.PRCODEN STARTING WITH :GROUP ORDER BY R.YRC DESC, M.CO_NAME)",
    .fields = {{"Company Name", "CO_NAME"},
               {"Year", "YRC"},
               {"Product Name", "PRNAME"},
               {"Product Code", "PRCODEN"},
               {"UOM", "UOM"},
               {"Quantity", "QUANTITY", "0.00"},
               {"Value", "AMOUNT", "0.00", "B"},
               {.heading = "Cost/Unit", .column = "COST", .pattern = "0.00", .currOpt = "S", .zero = "-"}},
    .periodField = "YRC",
    .missing = "-",
};

// Prices and quantities of one commodity are series with codes of their own.
QString seriesOf(const QVariantMap& options)
{
    return options.value("kind").toString() == Prices ? "P" : "Q";
}

ChoiceEntries levelsOrCommodities(const QVariantMap& before)
{
    const QString kind = before.value("kind").toString();
    if (kind == Products)
        return {{Ask + " Level", "Level1", "Level2", "Level3", "Level4"}};
    if (kind != Prices && kind != Production)
        return {};
    ChoiceEntries commodities = ChoiceEntries::from(
        g_Connection->select("SELECT M.COMMNAME, M.COMMCODE FROM CDTYMAS M JOIN CDTYPROD P ON "
                             "P.COMMCODE = M.COMMCODE WHERE P.TYPE = ? ORDER BY M.COMMNAME",
                             {seriesOf(before)}),
        {Ask + " Commodity"});
    commodities.chosen = commodities.texts.size() > 1 ? 1 : 0;
    return commodities;
}

ChoiceEntries products(const QVariantMap& before)
{
    if (before.value("kind").toString() != Products)
        return {};
    return ChoiceEntries::from(g_Connection->select("SELECT PRNAME, PRCODEN FROM PRODMAS ORDER BY PRNAME"),
                               {Ask + " Product"});
}

// Two digits of a product's code stand for each level; the last level is the product itself.
GridDocument consumersGrid(ScreenRequest request)
{
    const int level = request.options.value("first").toString().right(1).toInt();
    const QString product = request.options.value("productCode").toString();
    request.options.insert("group", level < 4 ? product.left(2 * level) : product);
    return foundGrid(Consumers, request, readList(Consumers.sql, request));
}

GridDocument seriesGrid(ScreenRequest request)
{
    request.options.insert("series", seriesOf(request.options));
    const TRecordSet values = readList(R"(
        SELECT D."DATE", D.DATA, P.UNIT FROM CDTYPROD P JOIN CDTYDATA D ON D.COMMCODE = P.COMMCODE
        WHERE P.COMMCODE = :FIRSTCODE AND P.TYPE = :SERIES ORDER BY D."DATE" DESC)",
                                       request);
    const ListScreen list{
        .fields = {{.column = "DATE", .pattern = "dd/MM/yyyy", .align = Qt::AlignRight},
                   {.heading = values.FieldByNameAsString("UNIT").trimmed(), .column = "DATA"}}};
    return foundGrid(list, request, values);
}

// Who consumes a product, and what commodities cost or how much of them is produced. Options: "kind", "first"
// (the level of the product's group, or the commodity), "product".
ScreenResult ShowCommoditiesScreen(const ScreenRequest& request, Desk& desk)
{
    GridDocument grid; // empty until something is chosen
    const QVariantMap& options = request.options;
    if (!options.isEmpty()) {
        for (const char* option : {"kind", "first", "product"}) {
            if (const QString text = options.value(option).toString(); text.startsWith(Ask))
                return ScreenResult::message(text);
        }
        grid = options.value("kind").toString() == Products ? consumersGrid(request) : seriesGrid(request);
    }
    return openForAllCompanies(
        "COMMODITIES", request, desk, grid,
        {{.list = "scbcombo3",
          .option = "kind",
          .entries = ChoiceEntries{{Ask + "n Option", Products, Prices, Production}}.always()},
         {.list = "scbCombo1", .option = "first", .entries = levelsOrCommodities},
         {.list = "scbCombo2", .option = "product", .entries = products}});
}

const ScreenNode Nodes[] = {{"", "", "COMMODITIES", "ShowCommoditiesScreen", "", false}};

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add({"", Nodes}); // the data put it where they like
    registry.add("ShowCommoditiesScreen", ShowCommoditiesScreen);
});

} // namespace
