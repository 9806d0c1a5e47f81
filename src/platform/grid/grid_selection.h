#pragma once

#include <QList>
#include <QPoint>
#include <QRect>

// Selected cells (x = column, y = row), kept as rectangles that never overlap.
class GridSelection
{
public:
    void clear() { m_ranges.clear(); }
    void add(const QRect& cells);
    void remove(const QRect& cells);
    void clip(int columns, int rows);

    bool isEmpty() const { return m_ranges.isEmpty(); }
    bool contains(int column, int row) const;
    QRect bounds() const;
    const QList<QRect>& ranges() const { return m_ranges; }
    QList<QPoint> cells() const; // row by row, from left to right
    QList<int> rows() const;
    QList<int> columns() const;

    bool operator==(const GridSelection&) const = default;

private:
    QList<QRect> m_ranges;
};
