#pragma once

#include "reports/screen_result.h"

class Desk;
struct ScreenRequest;

// What a company has reported, each period beside the same one a year before and the change in per cent.
ScreenResult ShowQuarterlyResults(const ScreenRequest& request, Desk& desk);
ScreenResult ShowHalfYearlyResults(const ScreenRequest& request, Desk& desk);
// Years, or nine months of each under the node "9 MONTHS".
ScreenResult ShowFullYearlyResults(const ScreenRequest& request, Desk& desk);
// Four quarters and two years side by side.
ScreenResult ShowResultsAtAGlance(const ScreenRequest& request, Desk& desk);
