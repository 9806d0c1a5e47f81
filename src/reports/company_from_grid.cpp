#include "reports/company_from_grid.h"

#include "platform/grid/grid_document.h"
#include "reports/desk.h"
#include "reports/windows/grid_window.h"

void SelectCompanyFromGrid(Desk& desk, const Selection& clicked, const GridDocument& grid, int nameColumn,
                           int codeColumn)
{
    QStringList names, codes;
    QSet<QString> known;
    for (int row = grid.fixedRows(); row < grid.rowCount(); ++row) {
        const QString code = codeColumn < 0 ? grid.rowData(row).key : grid.text(codeColumn, row).trimmed();
        bool isCompany = false;
        code.toLongLong(&isCompany);
        if (!isCompany || known.contains(code))
            continue; // totals and headings; several rows of one company
        known << code;
        codes << code;
        names << grid.text(nameColumn, row).trimmed();
    }
    desk.SelectCompanies(clicked.module, names, codes);
    desk.chooseCompany(clicked);
}

void followCompanies(GridWindow& window)
{
    const auto isCompany = [&window](int column, int row) {
        const GridDocument& grid = window.document();
        return column == 0 && row >= grid.fixedRows() && !grid.rowData(row).key.isEmpty();
    };
    window.setOpener(
        [&window, isCompany](int column, int row) {
            const GridDocument& grid = window.document();
            if (isCompany(column, row))
                SelectCompanyFromGrid(window.desk(), {"COMPANY", grid.rowData(row).key, grid.text(0, row)},
                                      grid);
            return ScreenResult::nothing();
        },
        isCompany);
}
