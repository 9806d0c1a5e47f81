#include "reports/company_from_grid.h"

#include "platform/grid/grid_document.h"
#include "reports/desk.h"

void SelectCompanyFromGrid(Desk& desk, const Selection& clicked, const GridDocument& grid, int codeColumn,
                           int nameColumn)
{
    if (clicked.module == "COMPANY") {
        QStringList names, codes;
        for (int row = grid.fixedRows(); row < grid.rowCount(); ++row) {
            const QString code = grid.text(codeColumn, row).trimmed();
            bool isCompany = false;
            code.toLongLong(&isCompany);
            if (!isCompany || codes.contains(code))
                continue; // totals and headings; several rows of one company
            codes << code;
            names << grid.text(nameColumn, row).trimmed();
        }
        desk.SelectCompanies(clicked.module, names, codes);
    }
    desk.chooseCompany(clicked);
}
