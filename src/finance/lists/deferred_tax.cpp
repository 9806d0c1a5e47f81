#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"
#include "reports/screen_request.h"

namespace {

constexpr int Items = 20; // that a record has room for

// What a company owes and is owed in later years. Twenty items leave no room for their total.
ListScreen deferredTax(const QString& table)
{
    const QString total = "IIF(COALESCE(LSEG20, '') || COALESCE(ASEG20, '') = '', 'Total', '')";
    ListScreen list{
        .sql = "SELECT D.*, " + total + " AS LSEGTOTAL, LTOTAL AS LVALTOTAL, " + total +
               " AS ASEGTOTAL, ATOTAL AS AVALTOTAL FROM " + table +
               " D WHERE CO_CODE = :CODE ORDER BY YRC $ORDER",
        .fields = {{.heading = "Liability", .column = "LSEG*", .colour = "ALTERNATE_ROW1"},
                   {.heading = "Value", .column = "LVAL*", .pattern = "0.00", .currOpt = "B", .zero = ""},
                   {.heading = "Assets", .column = "ASEG*", .colour = "ALTERNATE_ROW1"},
                   {.heading = "Value", .column = "AVAL*", .pattern = "0.00", .currOpt = "B", .zero = ""}},
        .periodField = "YRC",
        .fixedColumns = 0,
        .sections = {"YRC"},
    };
    for (int item = 1; item <= Items; ++item)
        list.lines << ListLine{QString::number(item)};
    list.lines << ListLine{.key = "TOTAL", .isTotal = true};
    return list;
}

ScreenResult ShowDeferredTax(const ScreenRequest& request, Desk& desk)
{
    const bool isOwn = request.hChild.compare("DEFERRED TAX", Qt::CaseInsensitive) == 0;
    return deferredTax(isOwn ? "DEFTAX" : "CONSOLDEFTAX")(request, desk);
}

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ShowDeferredTax", ShowDeferredTax); });

} // namespace
