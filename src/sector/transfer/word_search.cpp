#include "core/colours/colour_scheme.h"
#include "core/database/connection.h"
#include "core/session/session.h"
#include "sector/transfer/linked_grid.h"

namespace {

const char* const Traded =
    "SELECT SECT, CODE, \"DESC\" FROM ITCNEW WHERE \"DESC\" CONTAINING ? AND CODE <> SECT "
    "ORDER BY SECT, CODE";
const char* const Activities =
    "SELECT CATEGORY, NICCODE, \"DESC\" FROM NICNEW WHERE \"DESC\" CONTAINING ? AND "
    "NICCODE <> CATEGORY ORDER BY CATEGORY, NICCODE";

// What companies sell, or need, in the latest year that they have told of it.
const char* const Sold =
    "SELECT DISTINCT '', P.PRCODEN, P.PRNAME FROM FINPROD P JOIN YRCLATEST L ON L.CO_CODE = P.CO_CODE "
    "AND L.YRC_FINPROD = P.YRC WHERE P.PRNAME CONTAINING ? AND P.PRCODEN NOT STARTING '0'";
const char* const Needed =
    "SELECT DISTINCT '', P.PRCODEN, P.PRNAME FROM RAWPROD P JOIN YRCLATEST L ON L.CO_CODE = P.CO_CODE "
    "AND L.YRC_RAWPROD = P.YRC WHERE P.PRNAME CONTAINING ? AND P.PRCODEN NOT STARTING '0'";

// A part of the result: a title, headings and the records, whose last column leads on.
void addPart(GridDocument& grid, const QString& title, const QStringList& headings, TRecordSet records,
             const std::function<ScreenLink(const FieldReader&)>& next)
{
    if (records.RecordCount() == 0)
        return;
    const int last = grid.colCount() - 1, top = grid.appendRow({title});
    grid.merge(0, top, last, top);
    grid.setFormat(QRect(0, top, last + 1, 1),
                   {.bold = true, .background = userColours().colour("SUBHEADING")});
    grid.appendRow(headings);
    grid.setFormat(
        QRect(0, top + 1, last + 1, 1),
        {.bold = true, .background = userColours().colour("FIXED_ROW"), .align = Qt::AlignHCenter});
    for (const int row : {top, top + 1})
        grid.setRowData(row, {.isSummary = true});
    for (; !records.Eof(); records.MoveNext()) {
        const int row =
            grid.appendRow({records.FieldAsString(0).trimmed(), records.FieldAsString(1).trimmed(),
                            records.FieldAsString(2).trimmed()});
        grid.setValue(last, row, QVariant::fromValue(next(records)));
    }
}

ScreenResult showFound(const ScreenRequest& request, Desk& desk)
{
    const QString kind = request.options.value("kind").toString(),
                  word = request.options.value("text").toString();
    const SearchTaken search = takenFrom(request);
    const auto find = [&word](const QString& sql) {
        return g_Connection->select(sql, QList<Value>(sql.count('?'), Value(word)));
    };
    GridDocument grid(3, 0);
    if (kind != "NIC")
        addPart(grid, "Sellers and Buyers of Products", {"Section", "ITC Code", "Description"}, find(Traded),
                [&](const FieldReader& code) { return tradedProducts(code.FieldAsString(1), search); });
    // A search in everything ends where no traded product is found.
    if (kind == "NIC" || (kind == "ALL" && grid.rowCount() > 0))
        addPart(grid, "Activity", {"Category", "Division", "Description"}, find(Activities),
                [&](const FieldReader& code) {
                    return activitiesOf(code.FieldAsString(0), code.FieldAsString(1), search);
                });
    if (grid.rowCount() == 0)
        grid.appendRow({"Data do not exists"});
    else
        addPart(grid, "List Of Products(Company Reported)", {"", "ITC Code", "Product Name"},
                find((kind == "ALL" ? QString(Sold) + " UNION " : QString()) + Needed + " ORDER BY 3"),
                [&](const FieldReader& product) {
                    return companiesOf(product.FieldAsString(1), ProductSide::Both, search);
                });
    return ScreenResult::window(openLinked(request, desk, std::move(grid)));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    addLinkedScreen(registry, "Displayalphagrid", showFound);
});

} // namespace
