#include "export/save/workbook/cell_range.h"

#include "platform/grid/grid_formula.h"

namespace {

QPoint cellNamed(QStringView name)
{
    int col = 0, row = 0;
    for (const QChar c : name) {
        if (c >= u'A' && c <= u'Z' && row == 0)
            col = col * 26 + c.unicode() - 'A' + 1;
        else if (c >= u'0' && c <= u'9')
            row = row * 10 + c.unicode() - '0';
        else if (c != u'$')
            return {-1, -1};
    }
    return {col - 1, row - 1};
}

} // namespace

QRect cellsNamed(QStringView name)
{
    const qsizetype colon = name.indexOf(u':');
    const QPoint first = cellNamed(colon < 0 ? name : name.first(colon));
    const QPoint last = cellNamed(name.sliced(colon + 1));
    return first.x() < 0 || first.y() < 0 ? QRect() : QRect(first, last);
}

QString nameOfCells(const QRect& cells)
{
    const QString first = cellName(cells.left(), cells.top());
    return cells.size() == QSize(1, 1) ? first : first + ':' + cellName(cells.right(), cells.bottom());
}

QString fixedNameOfCells(const QRect& cells, const QString& sheet)
{
    const auto fixed = [](int col, int row) {
        const QString name = cellName(col, row), number = QString::number(row + 1);
        return '$' + name.chopped(number.size()) + '$' + number;
    };
    return "'" + QString(sheet).replace("'", "''") + "'!" + fixed(cells.left(), cells.top()) + ':' +
           fixed(cells.right(), cells.bottom());
}
