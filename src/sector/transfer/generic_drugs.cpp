#include "reports/list/list_grid.h"
#include "sector/transfer/linked_grid.h"

#include "core/database/record_set.h"

namespace {

const ListScreen Drugs{
    .sql = "SELECT G_CODE, GENERIC_1 FROM DBDGENM WHERE $LETTER ORDER BY GENERIC_1",
    .fields = {{.heading = "Description", .column = "GENERIC_1", .colour = "FIXED_ROW"}},
    .fixedColumns = 0,
};

ScreenResult showDrugs(const ScreenRequest& request, Desk& desk)
{
    const QString letter = request.options.value("letter").toString();
    const QString condition = letter.trimmed().size() == 1
                                  ? "GENERIC_1 STARTING WITH :LETTER"
                                  : "(SUBSTRING(GENERIC_1 FROM 1 FOR 1) BETWEEN '1' AND '9' OR "
                                    "SUBSTRING(GENERIC_1 FROM 1 FOR 1) IN ('(', '{'))";
    const TRecordSet drugs = readList(QString(Drugs.sql).replace("$LETTER", condition), request);
    GridDocument grid = listGrid(Drugs, request, drugs);
    linkColumn(grid, 0, drugs, [](const FieldReader& drug) {
        return makersOf(drug.FieldByNameAsString("G_CODE"), drug.FieldByNameAsString("GENERIC_1").trimmed());
    });
    TFrmTP* window = openLinked(request, desk, std::move(grid));
    window->AlphaButtons();
    window->showSearch(false);
    return ScreenResult::window(window);
}

const ListScreen Makers{
    .sql = "SELECT DISTINCT M.LNAME, M.CO_CODE FROM DBDGEND D JOIN MASTER M ON M.CO_CODE = D.CO_CODE "
           "WHERE D.G_CODE = :DRUG ORDER BY M.LNAME",
    .fields = {{.heading = "Sr No.", .column = "#", .colour = "FIXED_ROW"}, {"Description", "LNAME"}},
};

ScreenResult showMakers(const ScreenRequest& request, Desk& desk)
{
    const TRecordSet makers = readList(Makers.sql, request);
    GridDocument grid(1, 1);
    if (makers.RecordCount() == 0) {
        grid.setText(0, 0, "No Data found");
    } else {
        grid = listGrid(Makers, request, makers);
        linkColumn(grid, 1, makers, [](const FieldReader& maker) {
            return finishedProductsOf(maker.FieldByNameAsString("CO_CODE"),
                                      maker.FieldByNameAsString("LNAME"));
        });
    }
    TFrmTP* window = openLinked(request, desk, std::move(grid));
    window->showSearch(false);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    addLinkedScreen(registry, "GenericDrug_list", showDrugs);
    addLinkedScreen(registry, "DrugCompanies", showMakers);
});

} // namespace
