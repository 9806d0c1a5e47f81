#pragma once

#include "reports/screen_result.h"

class Desk;
class ScreenRegistry;
struct ScreenRequest;

void registerChartScreens(ScreenRegistry& registry);

// The entry for the nodes below EQUITY, SHARE PRICE, SHAREHOLDING PATTERN and AVERAGES. It finds the opening
// routine in the registry.
ScreenResult ShowSharePriceModule(const ScreenRequest& request, Desk& desk);
// The same for MOVING AVERAGE, whose nodes are the exchanges.
ScreenResult ShowMovingAverageModule(const ScreenRequest& request, Desk& desk);
