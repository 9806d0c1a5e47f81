#pragma once

#include "platform/chart/chart_document.h"

#include <QRect>
#include <QString>

class TFIBXConnection;

// A chart that stands in cells of a report. It is drawn when their widths are final.
struct PlacedChart
{
    QRect cells;
    ChartDocument chart;
};

// The chart that GRAPHMASTER describes under a number, for one company. Series that the database cannot give
// are left out; without any the chart is empty.
ChartDocument graphMasterChart(TFIBXConnection& database, int graph, int company);
