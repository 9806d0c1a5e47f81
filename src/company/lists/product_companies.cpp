#include "core/database/field_reader.h"
#include "platform/grid/prof_grid.h"
#include "reports/company_from_grid.h"
#include "reports/desk.h"
#include "reports/list/chained_choices.h"
#include "reports/list/open_list.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_share_price.h"

namespace {

const QString Consumers = "Raw Materials", Makers = "Finished Products";

// Of each company the latest year. An industry's "Others" have thousands of records.
QString latestOf(const QString& table, const QString& columns)
{
    return "SELECT C.CO_LNAME, P.CO_CODE, P.YRC, P.UOM, " + columns +
           " FROM (SELECT T.*, ROW_NUMBER() OVER (PARTITION BY CO_CODE ORDER BY YRC DESC) AS PLACE FROM " +
           table +
           " T WHERE PRCODEN = :CODE) P JOIN NEWCOMPDATA C ON C.CO_CODE = P.CO_CODE "
           "WHERE P.PLACE = 1 ORDER BY C.CO_LNAME";
}

ScreenResult chooseCompany(GridWindow& window, const FieldReader& record)
{
    SelectCompanyFromGrid(
        window.desk(),
        {"COMPANY", record.FieldByNameAsString("CO_CODE"), record.FieldByNameAsString("CO_LNAME")},
        window.document());
    return ScreenResult::nothing();
}

ListScreen companies(const QString& sql, const QList<ListField>& figures)
{
    return {.sql = sql,
            .fields =
                QList<ListField>{{.heading = "Company Name", .column = "CO_LNAME", .open = chooseCompany},
                                 {.heading = "Year", .column = "YRC", .align = Qt::AlignHCenter},
                                 {.heading = "UOM", .column = "UOM", .align = Qt::AlignHCenter}} +
                figures,
            .key = "CO_CODE",
            .periodField = "YRC"};
}

ListScreen consumersOf()
{
    return companies(latestOf("RAWPROD", "P.QTY, P.\"VALUE\", IIF(P.QTY > 0, P.\"VALUE\" * 10000000 / P.QTY, "
                                         "NULL) AS COST"),
                     {{"Quantity", "QTY"},
                      {"Value", "VALUE", "", "B"},
                      {"Cost per Unit (Unit Curr.)", "COST", "0.00", "S"}});
}

ListScreen makersOf()
{
    return companies(latestOf("FINPROD",
                              "P.PER_SALE, IIF(P.INST <> 0, P.PRODN * 100 / P.INST, 0) AS UTILISED, P.INST, "
                              "P.PRODN, P.SALEQTY, P.SALEVAL, "
                              "IIF(P.SALEQTY <> 0, P.SALEVAL * 10000000 / P.SALEQTY, 0) AS PRICE"),
                     {{"% of STO", "PER_SALE", "0.00"},
                      {.heading = "Cap. Utilised", .column = "UTILISED", .pattern = "0.00", .zero = "0"},
                      {"Inst. Capacity", "INST"},
                      {"Production", "PRODN"},
                      {"Sales Qty", "SALEQTY"},
                      {"Sales", "SALEVAL", "0.00", "B"},
                      {.heading = "Sales Real. P/U (Rs.)",
                       .column = "PRICE",
                       .pattern = "0.00",
                       .currOpt = "S",
                       .zero = "0"}});
}

// The companies that consume a product or make it. The request's code is that of the product; its option
// "list" says which ones.
ScreenResult ShowProductCompanies(const ScreenRequest& request, Desk& desk)
{
    const bool areMakers = request.options.value("list").toString() == Makers;
    auto* window = openList<TfrmSharePrice>(areMakers ? makersOf() : consumersOf(), request, desk);
    if (!window)
        return ScreenResult::noData();
    const int count = window->document().rowCount() - window->document().fixedRows();
    window->setCaption(window->caption() + " [No. of Cos: " + QString::number(count) + "]");
    window->ProfGrid1->setSortOnDoubleClick(true);
    showChoices(
        *window,
        {{.list = "cmbFactsheet", .option = "list", .entries = ChoiceEntries{{Consumers, Makers}}.always()}},
        {});
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowProductCompanies", ShowProductCompanies);
});

} // namespace
