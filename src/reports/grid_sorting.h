#pragma once

struct ScreenRequest;

// Whether the grid of a screen is sorted by a double click on a heading.
bool checkForSorting(const ScreenRequest& screen);
