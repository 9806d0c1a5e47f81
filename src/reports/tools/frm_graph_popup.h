#pragma once

#include "platform/grid/grid_document.h"
#include "platform/grid/grid_selection.h"
#include "reports/printable.h"
#include "reports/tools/graph_note.h"

#include <QWidget>

class ChartView;
class QCheckBox;
class QLabel;
class QMenu;
class QPushButton;
class ReportWindow;
class TProfGrid;

// A small window in front of a report that shows selected figures of it as a chart. It has no frame and is
// dragged by its title. Several may be open; each goes with its report.
class TfrmGraphPopup : public QWidget, public PrintableWindow
{
    Q_OBJECT

public:
    explicit TfrmGraphPopup(ReportWindow& owner);

    void showCells(const GridDocument& grid, const GridSelection& selected);
    void showNote(const GraphNote& note);

    ChartView* const DBChart1;
    QMenu* const GraphMenu;

    QString printTitle() const override { return windowTitle(); }
    QString jobTitle() const override;
    QString GetPrintHeader() const override { return windowTitle(); }
    PrintObjects GetPrintObject(bool allOutputs = false) const override;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    QWidget* makeButtons();
    void fillMenu();
    void draw();
    void appear();
    void savePicture();

    ReportWindow& m_owner;
    QLabel* const Lbl_title;
    QCheckBox* const cb_mark;
    QCheckBox* const cb_point;
    QPushButton* const m_saveNote;

    // Cells, row by row; or two columns, when there are points to compare. How they look is the note's in
    // either case.
    GridDocument m_grid;
    GridSelection m_selected;
    GraphNote m_note;
    mutable ChartDocument m_printed;
};

// "Show Chart" of the grid menu: the selected cells, row by row.
void FillGraphPopupBars(ReportWindow& window, const TProfGrid& grid);
// The tool button "Chart": two selected columns against each other. False: less than two cells are selected.
bool compareSelectedColumns(ReportWindow& window);
// "View My Graph": the comparison that the user kept last for what the window shows.
void showGraphNote(ReportWindow& window);
