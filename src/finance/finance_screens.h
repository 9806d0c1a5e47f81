#pragma once

#include "reports/screen_result.h"

class Desk;
struct ScreenRequest;

// The one entry for the nodes below FINANCE, RATIOS, RESULTS, QUARTERLY, HALF YEARLY, FULL YEARLY, ... It
// finds the opening routine in the registry by module, screen and the node above it.
ScreenResult ShowFinanceScreen(const ScreenRequest& request, Desk& desk);
