#pragma once

#include <QColor>
#include <QFont>

// Every colour and font that a grid paints with, apart from those that its cells bring themselves.
struct GridScheme
{
    QColor background = QColor(0xffffff);
    QColor text = QColor(0x1f2933);
    QColor lines = QColor(0xe3e7ec);
    QColor fixed = QColor(0xf1f4f8);
    QColor fixedText = QColor(0x334155);
    QColor fixedLines = QColor(0xcfd6df);
    QColor selection = QColor(27, 111, 179, 40); // laid over the cell, so that its own colours show through
    QColor selectionFrame = QColor(0x1b6fb3);
    QColor mark = QColor(0x64748b); // plus, minus, sort arrow, check box
    QFont font = standardFont();

    static QFont standardFont();

    bool operator==(const GridScheme&) const = default;
};
