/*
 * Presents a grid to assistive tools as a table whose children are its cells. install() registers
 * a factory that wraps each TProfGrid in a Grid, and Grid creates a Cell the first time its index
 * is asked for. Children are numbered row by row as y * columns + x, and child(), indexOfChild()
 * and the focus event must agree on this. Cells read the document on each call and so hold no copy
 * of its content.
 */
#include "platform/grid/grid_accessible.h"

#include "platform/grid/prof_grid.h"

#include <QAccessible>
#include <QAccessibleWidget>

namespace {

class Cell : public QAccessibleInterface
{
public:
    Cell(TProfGrid* grid, const QPoint& place) : m_grid(grid), m_place(place) {}

    // The interface may outlive the grid or its cell, so both are checked: the QPointer becomes
    // null when the widget is destroyed, and the document may have shrunk.
    bool isValid() const override { return m_grid && m_grid->document().contains(m_place.x(), m_place.y()); }
    QObject* object() const override { return nullptr; }
    QWindow* window() const override { return m_grid ? m_grid->window()->windowHandle() : nullptr; }
    QAccessibleInterface* parent() const override { return QAccessible::queryAccessibleInterface(m_grid); }
    QAccessibleInterface* child(int) const override { return nullptr; }
    QAccessibleInterface* childAt(int, int) const override { return nullptr; }
    int childCount() const override { return 0; }
    int indexOfChild(const QAccessibleInterface*) const override { return -1; }
    QAccessible::Role role() const override { return QAccessible::Cell; }
    void setText(QAccessible::Text, const QString&) override {}

    QRect rect() const override
    {
        const QRect cell = m_grid->cellRect(m_place.x(), m_place.y());
        // cellRect() is in viewport coordinates, but accessibility expects screen coordinates.
        return {m_grid->viewport()->mapToGlobal(cell.topLeft()), cell.size()};
    }

    QString text(QAccessible::Text kind) const override
    {
        const GridDocument& document = m_grid->document();
        const QString own = document.text(m_place.x(), m_place.y());
        if (kind == QAccessible::Value)
            return own;
        if (kind == QAccessible::Description)
            return document.hint(m_place.x(), m_place.y());
        if (kind != QAccessible::Name)
            return {};
        // The name puts the captions before the content, so that a cell makes sense when heard
        // alone: the caption "Bolts", the heading "Price" and the text "5" give "Bolts, Price, 5".
        // Cells that are fixed themselves skip the captions of their own direction, and empty
        // parts are dropped at the end.
        QStringList parts;
        if (m_place.x() >= document.fixedCols()) {
            for (int column = 0; column < document.fixedCols(); ++column)
                parts << (document.isColShown(column) ? document.text(column, m_place.y()) : QString());
        }
        if (m_place.y() >= document.fixedRows()) {
            for (int row = 0; row < document.fixedRows(); ++row)
                parts << document.text(m_place.x(), row);
        }
        parts << own;
        parts.removeAll({});
        return parts.join(", ");
    }

    QAccessible::State state() const override
    {
        QAccessible::State state;
        state.focusable = state.selectable = true;
        state.focused = m_grid->hasFocus() && m_grid->currentCell() == m_place;
        state.selected = m_grid->isSelected(m_place.x(), m_place.y());
        const CellCheck check = m_grid->document().check(m_place.x(), m_place.y());
        state.checkable = check != CellCheck::None;
        state.checked = check == CellCheck::Ticked;
        return state;
    }

    const QPoint& place() const { return m_place; }

private:
    const QPointer<TProfGrid> m_grid;
    const QPoint m_place;
};

// Cells are children, row by row; they are made when somebody asks for them.
class Grid : public QAccessibleWidget
{
public:
    explicit Grid(TProfGrid* grid) : QAccessibleWidget(grid, QAccessible::Table) {}
    // Qt's registry holds the cells once they are registered, so they have to be deleted there by
    // id.
    ~Grid() override
    {
        for (const QAccessible::Id id : std::as_const(m_cells))
            QAccessible::deleteAccessibleInterface(id);
    }

    int childCount() const override { return document().colCount() * document().rowCount(); }
    int indexOfChild(const QAccessibleInterface* child) const override
    {
        const auto* cell = dynamic_cast<const Cell*>(child);
        return cell ? cell->place().y() * document().colCount() + cell->place().x() : -1;
    }
    // Returns the same interface for an index as long as it still fits, and null outside the grid.
    QAccessibleInterface* child(int index) const override
    {
        const int columns = document().colCount();
        if (index < 0 || index >= childCount())
            return nullptr;
        QAccessible::Id& id = m_cells[index];
        QAccessibleInterface* known = id ? QAccessible::accessibleInterface(id) : nullptr;
        // A change in the number of columns gives an index another place. With 5 columns index 7
        // is column 2 of row 1; with 4 columns that cell has index 6, so a new one is made for
        // column 3 of row 1.
        if (!known || indexOfChild(known) != index) {
            known = new Cell(grid(), {index % columns, index / columns});
            id = QAccessible::registerAccessibleInterface(known);
        }
        return known;
    }
    QAccessibleInterface* childAt(int x, int y) const override
    {
        return at(grid()->cellAt(grid()->viewport()->mapFromGlobal(QPoint(x, y))));
    }
    QAccessibleInterface* focusChild() const override { return at(grid()->currentCell()); }

private:
    TProfGrid* grid() const { return static_cast<TProfGrid*>(object()); }
    const GridDocument& document() const { return grid()->document(); }
    QAccessibleInterface* at(const QPoint& cell) const
    {
        // A negative column means there is no such cell, as when the grid has no current one.
        return cell.x() < 0 ? nullptr : child(cell.y() * document().colCount() + cell.x());
    }

    mutable QHash<int, QAccessible::Id> m_cells;
};

QAccessibleInterface* create(const QString&, QObject* object)
{
    auto* grid = qobject_cast<TProfGrid*>(object);
    // Null for other objects lets Qt go on to its other factories.
    return grid ? new Grid(grid) : nullptr;
}

} // namespace

void GridAccessible::install()
{
    QAccessible::installFactory(create);
}

void GridAccessible::tellCurrentCell(TProfGrid* grid)
{
    const QPoint cell = grid->currentCell();
    // Focus is announced only while the grid really has it; otherwise moving the current cell from
    // code would draw a reader away from the focused widget.
    if (!QAccessible::isActive() || cell.x() < 0 || !grid->hasFocus())
        return;
    QAccessibleEvent event(grid, QAccessible::Focus);
    event.setChild(cell.y() * grid->document().colCount() + cell.x());
    QAccessible::updateAccessibility(&event);
}
