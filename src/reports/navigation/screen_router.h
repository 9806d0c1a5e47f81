#pragma once

#include "reports/screen_result.h"

class Desk;
class ScreenRegistry;
struct ScreenRequest;

inline const char* const NoScreen = "This screen is not available";

// Opens the screen of a tree node by the routine that serves it. A window behind others that shows the
// request already is only brought forward; the one in front is filled anew, and so is any whose request asks
// for more than the node does (rebuild, currency, other companies, options). One whose data the supplier has
// replaced is read anew, with all that the user has done there.
ScreenResult ShowScreen(const ScreenRequest& request, Desk& desk);

// Whether the program has the screen of a node of a tree.
bool hasScreen(const ScreenRequest& request, const ScreenRegistry& screens);
