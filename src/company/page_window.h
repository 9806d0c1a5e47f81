#pragma once

#include "reports/report_window.h"

// A report window with several grids and charts on one page. Each grid shows all of its rows, and its columns
// share its width. It prints as it lies on the screen.
class PageWindow : public ReportWindow
{
    Q_OBJECT

public:
    explicit PageWindow(Desk& desk);

    QList<TProfGrid*> grids() const override { return m_grids; }
    PrintObjects GetPrintObject(bool allOutputs = false) const override;
    void fillPart(TProfGrid* grid, GridDocument document);

protected:
    QWidget* const page; // for a layout of the parts; scrolled where the window is smaller

    TProfGrid* makePart(const QString& name, const QList<int>& widths); // parts of the whole width

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void layOut(TProfGrid* grid);

    QList<TProfGrid*> m_grids;
    QHash<const TProfGrid*, QList<int>> m_widths;
};
