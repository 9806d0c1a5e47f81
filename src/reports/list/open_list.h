#pragma once

#include "reports/list/list_screen.h"
#include "reports/open_grid.h"

// As openGrid() does for one class of windows.
using OpenGrid = GridWindow* (*)(const ScreenRequest& request, Desk& desk, GridDocument grid);
GridWindow* openList(const ListScreen& list, ScreenRequest request, Desk& desk, OpenGrid open);

// Opens a list in the kind of window that its screen needs. Null: it has no records, and nothing has changed.
template <class Window>
Window* openList(const ListScreen& list, const ScreenRequest& request, Desk& desk)
{
    return static_cast<Window*>(openList(
        list, request, desk, [](const ScreenRequest& shown, Desk& owner, GridDocument grid) -> GridWindow* {
            return openGrid<Window>(shown, owner, std::move(grid));
        }));
}
