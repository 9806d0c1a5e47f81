#include "reports/blocks/report_part.h"

#include "core/database/database_error.h"
#include "platform/grid/grid_document.h"
#include "platform/system/log.h"

bool addReportPart(GridDocument& grid, const QString& name, const std::function<void()>& add)
{
    const int first = grid.rowCount();
    try {
        add();
        return true;
    } catch (const DatabaseError& error) {
        if (error.kind() != DatabaseError::Kind::Statement && error.kind() != DatabaseError::Kind::Usage)
            throw;
        qCWarning(sqlLog).noquote() << name + ":" << error.message();
        grid.setRowCount(first);
        addProblem(grid, name + " could not be read: " + error.message().simplified());
        return false;
    }
}

void addProblem(GridDocument& grid, const QString& problem)
{
    const int row = grid.appendRow({problem});
    grid.setRowData(row, {.isSummary = true});
    grid.merge(0, row, grid.colCount() - 1, row);
    grid.setFormat(0, row, {.bold = true, .colour = QColor(Qt::darkRed), .align = Qt::AlignLeft});
}
