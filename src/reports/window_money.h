#pragma once

#include "core/currency/money_view.h"

class ReportWindow;
struct ScreenRequest;

// The currency and unit for the figures of a screen: those of the request, else those that its open window
// was given, else the user's own.
MoneyView moneyFor(const ScreenRequest& request, const ReportWindow* window = nullptr);
MoneyView moneyOf(const ReportWindow& window);

// Shows the figures of a window in another currency or unit, which it then keeps.
void changeMoney(ReportWindow& window, const MoneyView& money);
