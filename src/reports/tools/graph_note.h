#pragma once

#include "reports/tools/cell_chart.h"

class ReportWindow;

// A comparison of two columns as the user looks at it, and may keep it beside the report.
struct GraphNote
{
    QString title; // of the window, with the currency that its figures had
    Comparison comparison;
    SeriesKind kind = SeriesKind::Bar; // or Line, Area
    bool marks = true;                 // texts beside the points
    bool points = false;               // the points of lines and areas
    bool isSolid = false;
    QColor colour = Qt::red;
};

// Kept for what the window shows; whoever opens that again finds it.
void saveGraphNote(ReportWindow& window, const GraphNote& note);
bool hasGraphNote(const ReportWindow& window);
std::optional<GraphNote> latestGraphNote(const ReportWindow& window);
