#include "core/database/record_set.h"
#include "reports/list/list_grid.h"
#include "sector/transfer/linked_grid.h"

namespace {

// The way into one of the two classifications: from the top, or from what begins with a text.
struct Entrance
{
    ListScreen list;
    int column; // that leads on
    ScreenLink (*next)(const FieldReader& record, const SearchTaken& search);
};

const Entrance AllActivities{
    {.sql = "SELECT CATEGORY, NAME, \"DESC\", NOOFCO FROM NICNEW WHERE NICCODE = CATEGORY ORDER BY CATEGORY",
     .fields = {{"Category", "CATEGORY"}, {"Description", "NAME"}, {"No Of Companies", "NOOFCO", "0"}}},
    1,
    [](const FieldReader& record, const SearchTaken& search) {
        return divisionsOf(record.FieldByNameAsString("CATEGORY"), search);
    }};

const Entrance ActivitiesFound{
    {.sql = "SELECT CATEGORY, NICCODE, \"DESC\", NOOFCO FROM NICNEW WHERE CHAR_LENGTH(NICCODE) = 2 AND "
            "UPPER(\"DESC\") STARTING WITH UPPER(:TEXT) AND NOOFCO <> 0 ORDER BY NICCODE",
     .fields = {{"Category", "CATEGORY"},
                {"Division", "NICCODE"},
                {"Description", "DESC"},
                {"NOC", "NOOFCO", "0"}}},
    2,
    [](const FieldReader& record, const SearchTaken& search) {
        return activitiesOf(record.FieldByNameAsString("CATEGORY"), record.FieldByNameAsString("NICCODE"),
                            search);
    }};

ScreenLink belowTraded(const FieldReader& record, const SearchTaken& search)
{
    const QString code = record.FieldByNameAsString("CODE"), section = record.FieldByNameAsString("SECT");
    return code == section ? chaptersOf(section, search) : tradedProducts(code, search);
}

const Entrance AllTraded{{.sql = "SELECT SECT, CODE, \"DESC\" FROM ITCNEW WHERE CODE = SECT ORDER BY CODE",
                          .fields = {{"Code", "SECT"}, {"Description", "DESC"}}},
                         1,
                         belowTraded};

const Entrance TradedFound{
    {.sql = "SELECT SECT, CODE, \"DESC\" FROM ITCNEW WHERE UPPER(\"DESC\") STARTING WITH UPPER(:TEXT) AND "
            "(CODE = SECT OR CODE LIKE '%000000') ORDER BY CODE DESC",
     .fields = {{"Code", "CODE"}, {"Description", "DESC"}}},
    1,
    belowTraded};

ScreenResult showClassification(const ScreenRequest& request, Desk& desk)
{
    const QString kind = request.options.value("kind").toString();
    const bool isNic = kind == "NIC", isAll = request.options.value("text").toString().isEmpty();
    const Entrance& entrance =
        isNic ? (isAll ? AllActivities : ActivitiesFound) : (isAll ? AllTraded : TradedFound);
    TRecordSet records = readList(entrance.list.sql, request);
    if (records.RecordCount() == 0)
        return ScreenResult::message("data Do not Exists");

    GridDocument grid = listGrid(entrance.list, request, records);
    const SearchTaken search = takenFrom(request);
    linkColumn(grid, entrance.column, records,
               [&](const FieldReader& record) { return entrance.next(record, search); });
    forEachRecord(grid, records,
                  [&](int row) { grid.setHint(0, row, records.FieldByNameAsString("DESC").trimmed()); });
    TFrmTP* window = openLinked(request, desk, std::move(grid));
    window->setCaption(window->caption() + "  >>  " + kind);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    addLinkedScreen(registry, "Displaygrid", showClassification);
});

} // namespace
