#include "core/database/connection.h"
#include "core/session/session.h"
#include "reports/list/list_grid.h"
#include "sector/transfer/linked_grid.h"

namespace {

const char* const Title = "NIC Classification";
const char* const NoData = "No data Found";

QString nameOf(const QString& category, const QString& code)
{
    return g_Connection
        ->selectValue("SELECT \"DESC\" FROM NICNEW WHERE CATEGORY = ? AND NICCODE = ?", {category, code})
        .toString()
        .trimmed();
}

// Codes of one level of the classification, with their numbers of companies.
const QList<ListField> CodeFields = {
    {"Division", "NICCODE"}, {"Description", "DESC"}, {"NOC", "NOOFCO", "0"}};

ScreenResult showDivisions(const ScreenRequest& request, Desk& desk)
{
    const SearchTaken search = request.options.value("search").toMap();
    const ListScreen divisions{.sql =
                                   "SELECT * FROM NICNEW WHERE CATEGORY = :CODE AND CHAR_LENGTH(NICCODE) = 2 "
                                   "AND NOOFCO <> 0 ORDER BY NICCODE",
                               .fields = CodeFields};
    const TRecordSet records = readList(divisions.sql, request);
    if (records.RecordCount() == 0)
        return ScreenResult::message(NoData);
    GridDocument grid = listGrid(divisions, request, records);
    linkColumn(grid, 1, records, [&](const FieldReader& division) {
        return activitiesOf(request.code, division.FieldByNameAsString("NICCODE"), search);
    });
    addLevels(grid, {"Category", "Description"},
              {{request.code, nameOf(request.code, request.code), backTo(search, "NIC")}});
    return showLevel(Title, request, desk, std::move(grid));
}

ScreenResult showActivities(const ScreenRequest& request, Desk& desk)
{
    const QString category = request.options.value("category").toString();
    const QString code = request.options.value("code").toString(), division = code.left(2);
    const SearchTaken search = request.options.value("search").toMap();
    const QString condition =
        code == division ? "NICCODE STARTING WITH :CODE AND CHAR_LENGTH(NICCODE) > 2" : "NICCODE = :CODE";
    const ListScreen activities{.fields = CodeFields};
    const TRecordSet records =
        g_Connection->select("SELECT * FROM NICNEW WHERE CATEGORY = :CATEGORY AND NOOFCO <> 0 AND " +
                                 condition + " ORDER BY NICCODE",
                             {{"CATEGORY", category}, {"CODE", code}});
    if (records.RecordCount() == 0)
        return ScreenResult::message(NoData);
    GridDocument grid = listGrid(activities, request, records);
    linkColumn(grid, 1, records, [&](const FieldReader& activity) {
        return companiesInActivity(category, activity.FieldByNameAsString("NICCODE"), search);
    });
    // Who was led here by a word has not come by the divisions.
    const ScreenLink back = isWordSearch(search) ? ScreenLink() : divisionsOf(category, search);
    addLevels(grid, {"Category", "Description"},
              {{category, nameOf(category, category), backTo(search, "NIC")},
               {division, nameOf(category, division), back}});
    return showLevel(Title, request, desk, std::move(grid));
}

const ListScreen Companies{
    .sql = "SELECT * FROM NICSELL WHERE NIC_CODE = :CODE ORDER BY CO_NAME",
    .fields = companyFields() + QList<ListField>{{"NIC Code", "NIC_CODE"},
                                                 {"Product Name", "PRNAME"},
                                                 {"Year", "YRC", "0"},
                                                 {"Unit", "UNIT"},
                                                 {"Quantity", "QTY", "0.00"},
                                                 {"Value (Rs.Cr)", "VALUE", "0.00"},
                                                 {"% of Sales", "SALESPER", "0.00"}},
    .fixedColumns = 0,
};

ScreenResult showCompanies(const ScreenRequest& request, Desk& desk)
{
    const QString category = request.options.value("category").toString(), division = request.code.left(2);
    const SearchTaken search = request.options.value("search").toMap();
    const TRecordSet companies = readList(Companies.sql, request);
    if (companies.RecordCount() == 0)
        return ScreenResult::message(NoData);
    GridDocument grid = listGrid(Companies, request, companies);
    letTickCompanies(grid, companies);
    addLevels(grid, {"Code", "Description"},
              {{category, nameOf(category, category), backTo(search, "NIC")},
               {division, nameOf(category, division), divisionsOf(category, search)},
               {request.code, nameOf(category, request.code), activitiesOf(category, division, search)}},
              2);
    grid.insertRows(0);
    grid.setText(0, 0, "List of Companies with product which contributes most to sales");
    grid.merge(0, 0, grid.colCount() - 1, 0);
    grid.setBold(0, 0);
    return showLevel(Title, request, desk, std::move(grid));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    addLinkedScreen(registry, "NIC_Step2", showDivisions);
    addLinkedScreen(registry, "NIC_Step3", showActivities);
    addLinkedScreen(registry, "NIC_Step4", showCompanies);
});

} // namespace
