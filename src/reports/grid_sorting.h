#pragma once

#include <QString>

// Whether the grid of a screen (its HCHILD) is sorted by a double click on a heading.
bool checkForSorting(const QString& screen);
