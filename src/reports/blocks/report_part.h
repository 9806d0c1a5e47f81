#pragma once

#include <QString>

#include <functional>

class DatabaseError;
class GridDocument;

// Whether the database lacks a table or column that the others of a report may do without. A lost connection
// ends the whole report.
bool isOfOnePart(const DatabaseError& error);

// Adds a part of a report below the others. When the database lacks what it reads, a line in red stands in
// its place, and the answer is false.
bool addReportPart(GridDocument& grid, const QString& name, const std::function<void()>& add);

void addProblem(GridDocument& grid, const QString& problem); // as such a line
