#pragma once

#include <QString>

#include <vector>

// What stands under the mouse: the nearest point's x and the values that the series have exactly there.
struct ChartReading
{
    struct Value
    {
        int series;
        int index;
        double value;
    };
    double x = 0;
    QString xText; // date, number or category as the chart writes it
    std::vector<Value> values;
    std::vector<int> marks; // that stand at this x
};
