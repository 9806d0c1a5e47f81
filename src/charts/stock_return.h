#pragma once

#include "reports/screen_result.h"

class Desk;
struct ScreenRequest;

// Closing prices of a company, each with its return since the day before and over a week to a year.
// Options: "exchange", "prices" ("Adjusted", "Unadjusted"), "from", "to".
ScreenResult ShowStockReturn(const ScreenRequest& request, Desk& desk);
