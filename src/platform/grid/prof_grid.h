#pragma once

#include "platform/grid/grid_document.h"
#include "platform/grid/grid_editors.h"
#include "platform/grid/grid_scheme.h"
#include "platform/grid/grid_selection.h"

#include <QAbstractScrollArea>
#include <QPointer>

#include <functional>
#include <memory>

class GridGeometry;
class GridPainter;

// Shows and edits one GridDocument. Write through document(); what changed there is painted once, when the
// event loop comes round. Cells are (column, row) from 0, heading cells included.
//
// Signals tell what the user does, never what code sets. One click: selectCell (only when the current cell
// changes), mouseDown, click, mouseUp, then cellActivated.
class TProfGrid : public QAbstractScrollArea
{
    Q_OBJECT

public:
    explicit TProfGrid(QWidget* parent = nullptr);
    ~TProfGrid() override;

    GridDocument& document() { return m_document; }
    const GridDocument& document() const { return m_document; }
    void setDocument(GridDocument document); // also the way back to a copy kept earlier

    const GridScheme& scheme() const { return m_scheme; }
    void setScheme(const GridScheme& scheme);

    // --- switches
    void setEditable(bool on);        // off at first; cells can be read-only beside it
    void setTypingEdits(bool on);     // on at first; off: typed letters search in the current column
    void setWholeRows(bool on);       // a click selects the row
    void setMultiSelect(bool on);     // ranges, and more with Ctrl; on at first
    void setHideSelection(bool on);   // without the focus no selection is shown
    void setColumnsMovable(bool on);  // headings can be dragged
    void setSizable(bool on);         // widths and heights by mouse; on at first
    void setSortOnDoubleClick(bool on);
    void setSortIndicator(bool on);

    // --- selection
    QPoint currentCell() const { return m_current; } // (-1, -1): none
    void setCurrentCell(int column, int row);        // takes an open edit first, selects the cell, shows it
    const GridSelection& selection() const { return m_selection; }
    bool isSelected(int column, int row) const;
    void select(const QRect& cells, bool add = false);
    void deselect(const QRect& cells);
    void selectRows(int first, int last);
    void selectColumns(int first, int last);
    void selectAll(); // every cell of every visible column

    // --- places, in pixels of the viewport
    QPoint cellAt(const QPoint& position) const; // (-1, -1): none; of merged cells the first visible one
    QRect cellRect(int column, int row) const;   // the whole merged cell
    void scrollToCell(int column, int row);

    // --- sizes after content; hidden columns and rows stay hidden
    void fitColumn(int column);
    void fitColumns();
    void fitRow(int row);
    void fitRows();
    void fitToContents(); // AutoSize Grid: all columns, and data rows back to the default height

    // --- sorting
    using Compare = std::function<int(const GridDocument&, QPoint first, QPoint second)>;
    void setCompare(Compare compare); // without one, dates, numbers and texts each in their order
    void sort(int column, bool descending);
    int sortColumn() const { return m_sortColumn; } // -1: none
    bool sortDescending() const { return m_sortDescending; }
    void showSorted(int column, bool descending); // the indicator only

    // --- editing
    void setEditorFor(std::function<GridEditor(int column, int row)> choose);
    bool edit(int column, int row);
    bool isEditing() const;
    bool takeEdit(); // false: the text was refused, the editor stays open
    void cancelEdit();

    // --- clipboard, as tab-separated text
    QString selectedText() const;
    void copy();
    void cut();
    void paste();

    // Cells that open something when clicked, besides plus and minus marks: shown with a hand.
    void setLinkTest(std::function<bool(int column, int row)> isLink);

signals:
    void selectCell(int column, int row, bool& allowed);
    void mouseDown(int column, int row, Qt::MouseButton button);
    void click(int column, int row);
    void doubleClick(int column, int row);
    void mouseUp(int column, int row, Qt::MouseButton button);
    void mouseMove(int column, int row); // (-1, -1): outside the cells
    void cellActivated(int column, int row); // click on a link or mark, or Enter
    void selectionChanged();
    void checkBoxChanged(int column, int row, bool checked);
    void keyPress(int column, int row, QKeyEvent* event, bool& handled); // also while a cell is edited
    void leaveCell(int column, int row, QString& text, bool& accepted);  // an edit is about to be taken
    void cellTextChanged(int column, int row, const QString& before, const QString& after);
    void startSort(int column, bool descending);
    void sorted(int column, bool descending);
    void columnMoved(int from, int to);
    void columnResized(int column);
    void rowResized(int row);
    void menuRequested(TProfGrid* grid, int column, int row, const QPoint& globalPosition);
};
