#include "core/colours/colour_scheme.h"
#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/grid/grid_document.h"
#include "reports/list/list_grid.h"
#include "sector/transfer/linked_grid.h"

namespace {

const char* const Place =
    "SELECT S.SECT, S.\"DESC\" AS SECTION, C.CODE AS CHAPTERCODE, C.\"DESC\" AS CHAPTER, "
    "P.\"DESC\" AS PRODUCT FROM ITCNEW P JOIN ITCNEW S ON S.CODE = P.SECT "
    "JOIN ITCNEW C ON C.CODE = :CHAPTER WHERE P.CODE = :PRODUCT";

struct Part
{
    ProductSide side;
    const char* title;
    const char* table;
    const char* condition = "";
};
constexpr Part Sellers{ProductSide::Sellers, "Sellers", "SELLERS"};
constexpr Part Buyers{ProductSide::Buyers, "Buyers", "BUYERS"};
constexpr Part LargeSellers{ProductSide::LargeSellers, "Sellers Above 50%", "SELLERS", " AND SALESPER >= 50"};

// Who sells and who buys a product, and what is known of their trade.
const ListScreen Companies{
    .fields = companyFields() +
              QList<ListField>{{"ITC Code", "PRCODEN"},
                               {"Product Name", "PRNAME"},
                               {"Year", "YRC", "0"},
                               {"Unit", "UNIT"},
                               {"Quantity", "QTY", "0.00"},
                               {"Value (Rs.Cr)", "VALUE", "0.00"},
                               {"% Sales", "SALESPER", "0.00"},
                               {"Unit Price (Rs.)", "UNITPRICE", "0.00"},
                               {"GPM %", "GPMPER", "0.00"},
                               {.heading = "Costs", .column = "NPMPERC", .pattern = "0.00", .over = "NPM %"},
                               {.heading = "Sales", .column = "NPMPERS", .pattern = "0.00", .over = "NPM %"},
                               {"RONW", "RONW", "0.00"},
                               {"ROCE", "ROCE", "0.00"}},
    .fixedColumns = 0,
    .sections = {"PART"},
};
enum Column { Quantity = 6, Value = 7 };

QList<Part> partsOf(ProductSide side)
{
    switch (side) {
    case ProductSide::Sellers:
        return {Sellers};
    case ProductSide::Buyers:
        return {Buyers};
    case ProductSide::LargeSellers:
        return {LargeSellers};
    default:
        return {Sellers, Buyers};
    }
}

// All parts in one statement, by their place in it and by name.
QString statementFor(const QList<Part>& parts)
{
    QStringList selects;
    for (const Part& part : parts)
        selects << QString(
                       "SELECT '%1' AS PART, CO_CODE, CO_NAME, PRCODEN, PRNAME, YRC, UNIT, QTY, \"VALUE\", "
                       "SALESPER, UNITPRICE, GPMPER, NPMPERC, NPMPERS, RONW, ROCE FROM %2 "
                       "WHERE PRCODEN STARTING WITH :PRODUCT%3")
                       .arg(part.title, part.table, part.condition);
    return selects.join(" UNION ALL ") + " ORDER BY 1 DESC, 3"; // sellers before buyers
}

// A row of averages behind the companies of a part. `first` is the first of them, `end` the row behind them.
void addAverages(GridDocument& grid, int first, int end)
{
    grid.insertRows(end);
    grid.setRowData(end, {.isSummary = true});
    grid.setText(1, end, "Average");
    for (const int column : {Quantity, Value}) {
        double sum = 0;
        for (int row = first; row < end; ++row)
            sum += grid.number(column, row).value_or(0);
        if (sum > 0)
            grid.setNumber(column, end, sum / (end - first));
    }
    grid.setFormat(QRect(0, end, grid.colCount(), 1),
                   {.bold = true, .background = userColours().colour("TOTALCOLOR")});
}

// Titles tell how many companies a part has, or that there are none.
void finishParts(GridDocument& grid, const QList<Part>& parts)
{
    int end = grid.rowCount();
    for (auto part = parts.rbegin(); part != parts.rend(); ++part) {
        const QString name = part->title;
        const int title = grid.findRow(name, 0, grid.fixedRows());
        if (title >= 0) {
            grid.setText(0, title, name + " - " + QString::number(end - title - 1));
            addAverages(grid, title + 1, end);
            end = title;
            continue;
        }
        grid.insertRows(end);
        grid.setRowData(end, {.isSummary = true});
        grid.setText(0, end, name + " Not Available");
        grid.merge(0, end, grid.colCount() - 1, end);
        grid.setFormat(0, end, {.bold = true, .background = userColours().colour("ALTERNATE_ROW")});
    }
}

ScreenResult showCompanies(const ScreenRequest& request, Desk& desk)
{
    const QString product = request.options.value("product").toString();
    const SearchTaken search = request.options.value("search").toMap();
    const TRecordSet place =
        g_Connection->select(Place, {{"CHAPTER", chapterOf(product)}, {"PRODUCT", product}});
    if (place.RecordCount() == 0)
        return ScreenResult::nothing();

    const QList<Part> parts = partsOf(ProductSide(request.options.value("side").toInt()));
    const TRecordSet companies = g_Connection->select(statementFor(parts), {{"PRODUCT", product}});
    GridDocument grid = listGrid(Companies, request, companies);
    letTickCompanies(grid, companies);
    finishParts(grid, parts);

    const auto text = [&place](const char* column) { return place.FieldByNameAsString(column).trimmed(); };
    const QString section = text("SECT"), chapter = text("CHAPTERCODE");
    addLevels(grid, {"Code", "Description"},
              {{section, text("SECTION"), backTo(search, "HS")},
               {chapter, text("CHAPTER"), chaptersOf(section, search)},
               {product, text("PRODUCT"), tradedProducts(chapter, search)}},
              2);
    ScreenRequest shown = request;
    shown.coName = text("PRODUCT");
    return ScreenResult::window(openLinked(shown, desk, std::move(grid)));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    addLinkedScreen(registry, "proddetails", showCompanies);
});

} // namespace
