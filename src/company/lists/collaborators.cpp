#include "core/database/field_reader.h"
#include "reports/desk.h"
#include "reports/list/list_screen.h"
#include "reports/screen_registry.h"
#include "reports/windows/grid_window.h"

namespace {

ScreenResult chooseCountry(GridWindow& window, const FieldReader& record)
{
    window.desk().chooseCompany(
        {"COUNTRY", record.FieldByNameAsString("COLL_CTRY"), record.FieldByNameAsString("CTRY_NAME")});
    return ScreenResult::nothing();
}

// Foreign partners hold shares or bring their knowledge.
const ListScreen Collaborators{
    .sql = R"(
        SELECT C.COLL_NAME, M.CTRY_NAME, C.PERC_SH, C.COLL_CTRY,
               IIF(COALESCE(C.PERC_SH, 0) <> 0, '', COALESCE(NULLIF(TRIM(C.TECH), ''), 'Technical')) AS REMARK
        FROM COLLABORATOR C JOIN CTRYMAS M ON M.CTRY_CODE = C.COLL_CTRY
        WHERE C.CO_CODE = :CODE ORDER BY C.PERC_SH DESC)",
    .fields = {{.heading = "Collaborators Name", .column = "COLL_NAME", .open = chooseCountry},
               {"Country", "CTRY_NAME"},
               {.heading = "% of Shares", .column = "PERC_SH", .pattern = "0.00", .zero = ""},
               {"Remarks", "REMARK"}},
};

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ShowCollaborators", Collaborators); });

} // namespace
