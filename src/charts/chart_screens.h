#pragma once

#include "reports/screen_result.h"

class Desk;
struct ScreenRequest;

// The entry for the nodes below EQUITY, SHARE PRICE, SHAREHOLDING PATTERN and AVERAGES. It finds the opening
// routine in the registry.
ScreenResult ShowSharePriceModule(const ScreenRequest& request, Desk& desk);
