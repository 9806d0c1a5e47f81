#pragma once

#include "reports/screen_result.h"

class Desk;
class ScreenRegistry;
struct ScreenRequest;

// Prices of a company by day, week, month or year, beside an index.
// Options: "exchange", "prices" ("Adjusted", "Unadjusted"), "index" (its code), "from", "to".
ScreenResult ShowDailyPriceSeries(const ScreenRequest& request, Desk& desk);
ScreenResult ShowWeeklyPriceSeries(const ScreenRequest& request, Desk& desk);
ScreenResult ShowMonthlyPriceSeries(const ScreenRequest& request, Desk& desk);
ScreenResult ShowYearlyPriceSeries(const ScreenRequest& request, Desk& desk);

// The period too comes from the option "period", else from the open window; at first it is "Daily".
ScreenResult ShowSharePriceData(const ScreenRequest& request, Desk& desk);
