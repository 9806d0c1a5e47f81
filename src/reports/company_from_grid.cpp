#include "reports/company_from_grid.h"

#include "platform/grid/grid_document.h"
#include "reports/desk.h"

void SelectCompanyFromGrid(Desk& desk, const Selection& clicked, const GridDocument& grid)
{
    QStringList names, codes;
    QSet<QString> known;
    for (int row = grid.fixedRows(); row < grid.rowCount(); ++row) {
        const QString code = grid.rowData(row).key;
        bool isCompany = false;
        code.toLongLong(&isCompany);
        if (!isCompany || known.contains(code))
            continue; // totals and headings; several rows of one company
        known << code;
        codes << code;
        names << grid.text(0, row).trimmed();
    }
    desk.SelectCompanies(clicked.module, names, codes);
    desk.chooseCompany(clicked);
}
