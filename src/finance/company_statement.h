#pragma once

#include "reports/screen_result.h"

class Desk;
struct ScreenRequest;

// Balance sheet, or profit and loss account, of one company: standalone or consolidated, in every view that
// its option bar offers. Without "detail", "annual", "view" and "base" among the request's options it shows
// what the user chose last.
ScreenResult showCompanyStatement(const ScreenRequest& request, Desk& desk);
