#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/text/format_number.h"
#include "reports/screen_registry.h"
#include "reports/screen_request.h"
#include "reports/statement/statement_grid.h"

namespace {

const char* const Latest = "SELECT FIRST 1 * FROM ABSTRACT WHERE CO_CODE = ? ORDER BY YRC DESC";

// Numbers of anything, such as the one in the register, are shown as they are stored.
Figure figureOf(const LayoutRow& row, const FieldReader& abstract)
{
    const int column = abstract.FieldIndex(row.field);
    const bool isCount = row.caption.contains("Number", Qt::CaseInsensitive);
    if (abstract.FieldIsNull(column))
        return isCount ? Figure(" - ") : Figure(0.0);
    const QString text = abstract.FieldAsString(column).trimmed();
    if (const std::optional<double> value = cellNumber(text); value && !isCount)
        return {abstract.FieldAsFloat(column), "0.00"};
    Figure stored;
    stored.text = text;
    return stored;
}

// The headline figures of a company's latest year.
ScreenResult showAbstract(const ScreenRequest& request, Desk& desk)
{
    const TRecordSet abstract = g_Connection->select(Latest, {request.code.trimmed()});
    QList<LayoutRow> rows = readLayout(*g_Connection, "ABSTRACT_DISP_FMT", {});
    if (abstract.RecordCount() == 0 || rows.isEmpty())
        return ScreenResult::noData();
    const int year = abstract.FieldByNameAsInteger("YRC");
    return ScreenResult::window(
        openStatement<TfrmChild>(request, desk,
                                 {.columns = {{.heading = QString::number(year), .period = {.period = year}}},
                                  .rows = rows,
                                  .figure = [abstract](const LayoutRow& row, const StatementColumn&) {
                                      return figureOf(row, abstract);
                                  }}));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowBalanceSheetAbstract",
                 reported("Error in Function balance sheet Abstract in module Finance - ", showAbstract));
});

} // namespace
