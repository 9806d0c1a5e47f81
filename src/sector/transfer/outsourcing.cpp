#include "core/database/record_set.h"
#include "reports/list/list_grid.h"
#include "sector/transfer/linked_grid.h"

namespace {

// Lists of what companies do for others: each leads to the other side.
struct Outsourcing
{
    ListScreen list; // its last field leads on
    ScreenLink (*next)(const QString& code, const QString& name);
};

ListScreen numbered(const QString& sql, const QString& heading, const QString& column)
{
    return {.sql = sql,
            .fields = {{.heading = "Sr No.", .column = "#", .colour = "FIXED_ROW"}, {heading, column}}};
}

const Outsourcing Activities{
    numbered("SELECT B_CODE AS CODE, NAME FROM DBDBPOM ORDER BY NAME", "ACTIVITY", "NAME"), outsourcersOf};
const Outsourcing Companies{
    numbered("SELECT DISTINCT CODE, LNAME AS NAME FROM DBDBPOD WHERE B_CODE = :ACTIVITY ORDER BY LNAME",
             "Company Name", "NAME"),
    outsourcingOf};
const Outsourcing OfCompany{
    numbered("SELECT B_CODE AS CODE, ACTIVITY AS NAME FROM DBDBPOD WHERE CODE = :COMPANY AND "
             "LNAME = :NAME ORDER BY ACTIVITY",
             "Company Activity", "NAME"),
    outsourcersOf};

ScreenRegistry::Opener opener(const Outsourcing& part)
{
    return [part](const ScreenRequest& request, Desk& desk) {
        const TRecordSet records = readList(part.list.sql, request);
        if (records.RecordCount() == 0)
            return ScreenResult::message("Data do not exists");
        GridDocument grid = listGrid(part.list, request, records);
        linkColumn(grid, 1, records, [&part](const FieldReader& record) {
            return part.next(record.FieldByNameAsString("CODE"),
                             record.FieldByNameAsString("NAME").trimmed());
        });
        TFrmTP* window = openLinked(request, desk, std::move(grid));
        window->showSearch(false);
        return ScreenResult::window(window);
    };
}

const ScreenFile screens([](ScreenRegistry& registry) {
    addLinkedScreen(registry, "BPO", opener(Activities));
    addLinkedScreen(registry, "ServiceProviders", opener(Companies));
    addLinkedScreen(registry, "CompanyActivity", opener(OfCompany));
});

} // namespace
