#pragma once

#include "reports/report_window.h"

// A report window with several grids and charts on one page. Each grid shows all of its rows; what its
// columns don't need of its width they share. It prints as it lies on the screen.
class PageWindow : public ReportWindow
{
    Q_OBJECT

public:
    explicit PageWindow(Desk& desk);

    QList<TProfGrid*> grids() const override { return m_grids; }
    PrintObjects GetPrintObject(bool allOutputs = false) const override;
    void fillPart(TProfGrid* grid, GridDocument document);
    bool followMoney(const MoneyView& money) override;

protected:
    QWidget* const page; // for a layout of the parts; scrolled where the window is smaller

    TProfGrid* makePart(const QString& name, const QList<int>& shares); // of the width that is left over

    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    struct Widths
    {
        QList<int> shares;
        QList<int> needed;
    };
    void measure(TProfGrid* grid);
    void layOut(TProfGrid* grid);

    QList<TProfGrid*> m_grids;
    QHash<const TProfGrid*, Widths> m_widths;
};
