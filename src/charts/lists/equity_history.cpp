#include "core/database/field_reader.h"
#include "platform/text/date_format.h"
#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_popup.h"
#include "reports/windows/grid_window.h"

namespace {

ScreenResult showNotes(GridWindow& window, const FieldReader& change)
{
    TFrmPopup::open(window.desk(), window, "Equity History Notes",
                    change.FieldByNameAsString("REMARKS") + " - " +
                        formatDate(change.FieldByNameAsDate("EQTYASON"), u"dd/MM/yyyy") + "\n" +
                        change.FieldByNameAsString("NOTES"));
    return ScreenResult::nothing();
}

// A part of a ratio without needless decimals: 10 as "10", 2.5 as "2.5".
QString shortNumber(const QString& column)
{
    return "TRIM(TRAILING '.' FROM TRIM(TRAILING '0' FROM CAST(CAST(COALESCE(" + column +
           ", 0) AS DECIMAL(15, 4)) AS VARCHAR(20))))";
}

// How a company's equity capital became what it is.
const ListScreen EquityHistory{
    .sql = "SELECT EQTYASON, EQTY, REMARKS, PREMIUM, IIF(RATION IS NULL AND RATIOD IS NULL, '', " +
           shortNumber("RATION") + " || ' : ' || " + shortNumber("RATIOD") +
           ") AS RATIO, IIF(NOTES IS NULL, NULL, 'Notes') AS HASNOTES, NOTES "
           "FROM EQTYHIS WHERE CO_CODE = :CODE ORDER BY YRC $ORDER, EQTYASON DESC",
    .fields = {{.column = "EQTYASON", .pattern = "dd/MM/yyyy", .align = Qt::AlignRight},
               {.column = "EQTY", .pattern = "0.00"},
               {.column = "REMARKS"},
               {.column = "PREMIUM", .pattern = "0.00"},
               {.column = "RATIO", .align = Qt::AlignHCenter},
               {.column = "HASNOTES", .align = Qt::AlignHCenter, .open = showNotes},
               {.column = "NOTES", .hidden = true},
               {.column = "EQTYASON", .pattern = "yyyyMM", .hidden = true}},
    .periodField = "EQTYASON",
};

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ShowEquityHistory", EquityHistory); });

} // namespace
