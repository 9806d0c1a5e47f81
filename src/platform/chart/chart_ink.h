#pragma once

#include <QColor>
#include <QFont>
#include <QSize>

// Colours and letters of everything on a chart that is not data; they suit a light or a dark background.
struct ChartInk
{
    QColor text, quiet, axisTitle, axis, grid, ground;
    QFont font, titleFont, axisTitleFont;

    ChartInk() = default;
    ChartInk(const QColor& background, const QSize& chartSize);
};
