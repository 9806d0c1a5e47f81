#pragma once

#include <QList>
#include <QRect>

class GridDocument;

// Where the columns and rows of a document stand on the screen, each followed by a line of one pixel. Fixed
// columns and rows stay in place, unless they would leave no room for the rest.
class GridGeometry
{
public:
    static constexpr int Line = 1;

    void layOut(const GridDocument& document);
    void setView(const QSize& size);
    void setScroll(const QPoint& scroll) { m_scroll = scroll; }

    QSize contents() const { return {m_columns.extent(), m_rows.extent()}; }
    QSize frozen() const { return {m_columns.frozenExtent(), m_rows.frozenExtent()}; }
    QSize scrollRange() const; // how far the part that isn't frozen can be moved
    int frozenColumns() const { return m_columns.frozen; }
    int frozenRows() const { return m_rows.frozen; }

    // With their lines, in the coordinates of the view. Cells across the edge of the frozen part shrink while
    // the rest moves away.
    QRect rect(const QRect& cells) const;
    QRect shown(const QRect& cells) const;       // what is to be seen of them
    QPoint cellAt(const QPoint& position) const; // (-1, -1): none

    struct Pane
    {
        QRect area;
        QRect cells;
    };
    QList<Pane> panes(const QRect& within) const; // up to four

    // The scroll position that shows the cells with the least movement.
    QPoint scrollTo(const QRect& cells) const;

private:
    struct Axis
    {
        void freeze(int view);
        int extent() const { return starts.last(); }
        int frozenExtent() const { return starts[frozen]; }
        int count() const { return int(starts.size()) - 1; }
        int position(int line, int scroll) const { return starts[line] - (line < frozen ? 0 : scroll); }
        std::pair<int, int> place(int first, int last, int scroll) const; // from, to (exclusive)
        int at(int position, int scroll) const;                           // -1: none
        int scrollTo(int first, int last, int scroll, int view) const;

        QList<int> starts{0}; // of every line, and the end
        int fixed = 0;        // lines that are meant to stay
        int frozen = 0;       // lines that do
    };

    Axis m_columns;
    Axis m_rows;
    QSize m_view;
    QPoint m_scroll;
};
