#pragma once

#include <QList>
#include <QRect>

class GridDocument;

// Where the columns and rows of a document stand on the screen. Documents give their sizes for a small font,
// so everything is scaled and then kept to whole pixels. Fixed columns and rows stay in place, unless they
// would leave no room for the rest.
class GridGeometry
{
public:
    void layOut(const GridDocument& document, double scale);
    void setView(const QSize& size, const QPoint& scroll);

    QSize view() const { return m_view; }
    QPoint scroll() const { return m_scroll; }
    QSize frozen() const { return m_frozen; }
    QSize scrollRange() const; // how far the part that isn't frozen can be moved
    int frozenCols() const { return m_frozenCols; }
    int frozenRows() const { return m_frozenRows; }

    // In the coordinates of the view. Cells across the edge of the frozen part shrink as the rest moves away.
    QRect rect(const QRect& cells) const;
    // What is to be seen of them.
    QRect shown(const QRect& cells) const;
    QPoint cellAt(const QPoint& position) const; // (-1, -1): none

    struct Pane
    {
        QRect area;
        QRect cells;
    };
    QList<Pane> panes() const; // up to four, without empty ones

    // The scroll position that brings a cell into view with the least movement.
    QPoint scrollTo(const QRect& cells) const;

private:
    struct Axis
    {
        QList<int> starts; // one more than there are lines
        int fixed = 0;     // lines that the document wants in place
        int frozen = 0;    // those that do stay

        int at(int position) const; // the line that covers a position of the contents; -1: none
        int extent() const { return starts.isEmpty() ? 0 : starts.last(); }
        int frozenExtent() const { return starts.isEmpty() ? 0 : starts[frozen]; }
        std::pair<int, int> place(int first, int last, int scroll) const;
    };

    void freeze();

    Axis m_cols;
    Axis m_rows;
    QSize m_view;
    QPoint m_scroll;
    QSize m_frozen;
    int m_frozenCols = 0;
    int m_frozenRows = 0;
};
