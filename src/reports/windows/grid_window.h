#pragma once

#include "platform/grid/grid_document.h"
#include "reports/report_window.h"

#include <functional>
#include <optional>

class OptionBar;
class QLabel;

// A report window with a caption bar, one grid and an option bar below it.
// The screen that fills it says what Go and a click on a cell do; the window shows what comes of it.
class GridWindow : public ReportWindow
{
    Q_OBJECT

public:
    explicit GridWindow(Desk& desk);

    TProfGrid* const ProfGrid1;
    OptionBar* const pnlBottom; // hidden until showControls()
    GridDocument& document();

    // Go stands in the option bar under this name. Enter in the bar does the same; where there are several,
    // it means the next one.
    void setGo(std::function<ScreenResult()> go, const QString& button = "BtnGo");
    using ReportWindow::setOpener;
    void setOpener(std::function<ScreenResult(int column, int row)> open,
                   std::function<bool(int column, int row)> isLink = {})
    {
        setOpener(ProfGrid1, std::move(open), std::move(isLink));
    }

    void keepView(); // to come back to it after the user has looked at the figures in another way
    bool restoreView();
    void showFigures(const QString& choice); // of the view that is kept: one of FigureChoices

    void setIdentity(const ScreenRequest& request) override;
    QList<TProfGrid*> grids() const override { return {ProfGrid1}; }
    bool followMoney(const MoneyView& money) override;
    void changeColours(const std::function<QColor(const QColor&)>& change) override;

protected:
    ScreenResult readAnew() override;
    std::function<void()> wayBack() override;

private:
    QWidget* nextGo() const;

    QMap<QWidget*, std::function<ScreenResult()>> m_gos;
    std::optional<GridDocument> m_view;
    QString m_figures; // how they are looked at now; empty: as the view has them
};
