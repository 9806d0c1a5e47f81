#pragma once

#include "reports/desk.h"
#include "reports/window_money.h"
#include "reports/windows/frm_child.h"

// Gives a window another grid, in a currency and unit. A corner without a text names them. Columns become as
// wide as they need, but for those that were given a width.
void showGrid(GridWindow& window, GridDocument grid, const MoneyView& money);

// From a grid to a window: the open one of the request or a new one, in the currency that the request, the
// window or else the user asks for, with industry and house for the printer. What a click did before is
// forgotten.
template <class Window = TfrmChild>
Window* openGrid(const ScreenRequest& request, Desk& desk, GridDocument grid)
{
    auto* window = desk.windowFor<Window>(request);
    showGrid(*window, std::move(grid), moneyOf(*window));
    return window;
}
