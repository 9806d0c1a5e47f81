#pragma once

#include "reports/report_window.h"
#include "screener/queries/exported_query.h"

class ScreenerRun;

// Reads an exported sheet of the screener again, for the workbook that it stands in.
class SheetUpdate : public ReportWindow
{
    Q_OBJECT

public:
    SheetUpdate(const ExportedQuery& exported, const QString& text, Desk& desk);
    ~SheetUpdate() override; // ends the query

    QList<TProfGrid*> grids() const override { return {m_grid}; }
    PrintObjects GetPrintObject(bool allOutputs) const override;
    QString exportedQuery() const override { return m_text; }
    bool isReading() const override { return m_isReading; }

private:
    void show(ScreenerSheet& sheet);
    void end(const QString& problem);

    const QString m_text;
    const bool m_isTransposed;
    TProfGrid* const m_grid;
    const std::unique_ptr<ScreenerRun> m_run;
    bool m_isReading = true;
};
