#include "sector/transfer/linked_grid.h"

#include "core/colours/colour_scheme.h"
#include "core/database/database_error.h"
#include "core/database/record_set.h"
#include "reports/desk.h"

void forEachRecord(const GridDocument& grid, TRecordSet& records, const std::function<void(int row)>& use)
{
    records.MoveFirst();
    for (int row = grid.fixedRows(); row < grid.rowCount() && !records.Eof(); ++row) {
        if (grid.rowData(row).isSummary)
            continue;
        use(row);
        records.MoveNext();
    }
}

void addLinkedScreen(ScreenRegistry& registry, const QString& routine, ScreenRegistry::Opener open)
{
    registry.add(routine, [routine, open](const ScreenRequest& request, Desk& desk) {
        TFrmTP* shown = desk.findWindow<TFrmTP>(request);
        if (shown && !request.rebuild && shown->request().options == request.options)
            return shown->upToDate();
        try {
            return open(request, desk);
        } catch (const DatabaseError& error) {
            return ScreenResult::message("Error is " + error.message() + " in " + routine + " procedure");
        }
    });
}

void linkColumn(GridDocument& grid, int column, TRecordSet records,
                const std::function<ScreenLink(const FieldReader&)>& next)
{
    forEachRecord(grid, records, [&](int row) {
        if (!grid.isEmpty(column, row) && grid.text(column, row) != "-")
            grid.setValue(column, row, QVariant::fromValue(next(records)));
    });
}

void addLevels(GridDocument& grid, const QStringList& headings, const QList<Level>& levels, int codes)
{
    const int last = grid.colCount() - 1;
    grid.insertRows(0, 1 + int(levels.size()));
    const auto write = [&](int row, const QString& code, const QString& name) {
        if (codes > 1)
            grid.merge(0, row, codes - 1, row);
        if (last > codes)
            grid.merge(codes, row, last, row);
        grid.setText(0, row, code);
        grid.setText(codes, row, name);
        grid.setFormat(QRect(0, row, last + 1, 1), {.bold = true, .align = Qt::AlignLeft});
    };
    write(0, headings.value(0), headings.value(1));
    for (int row = 1; row <= levels.size(); ++row) {
        const Level& level = levels.at(row - 1);
        write(row, level.code, level.name);
        grid.setFormat(QRect(0, row, last + 1, 1), {.background = userColours().colour("SUBHEADING")});
        if (!level.back.routine.isEmpty())
            grid.setValue(codes, row, QVariant::fromValue(level.back));
    }
}

ScreenResult showLevel(const QString& classification, const ScreenRequest& request, Desk& desk,
                       GridDocument grid)
{
    TFrmTP* window = openLinked(request, desk, std::move(grid));
    window->setClassification(classification);
    return ScreenResult::window(window);
}

QList<ListField> companyFields()
{
    return {{.heading = " "}, {"Company", "CO_NAME"}};
}

void letTickCompanies(GridDocument& grid, TRecordSet records)
{
    const int code = records.FieldIndex("CO_CODE");
    forEachRecord(grid, records, [&](int row) {
        RowData data = grid.rowData(row);
        data.key = records.FieldAsString(code);
        grid.setRowData(row, data);
        grid.setCheck(0, row, CellCheck::Unticked);
        grid.setFormat(0, row, {.readOnly = false});
    });
    linkColumn(grid, 1, records, [](const FieldReader& company) {
        return benchmarkOf(company.FieldByNameAsString("CO_CODE"), company.FieldByNameAsString("CO_NAME"));
    });
}
