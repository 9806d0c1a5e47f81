#pragma once

#include <QString>

#include <functional>

class GridDocument;

// Adds a part of a report below the others. When the database lacks a table or column that it reads, a line
// in red stands in its place, and the answer is false. A lost connection ends the whole report.
bool addReportPart(GridDocument& grid, const QString& name, const std::function<void()>& add);

void addProblem(GridDocument& grid, const QString& problem); // as such a line
