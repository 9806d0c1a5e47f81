#pragma once

class GridDocument;
class TFIBXConnection;
struct TemplateLayout;

// Whether a template has cells for the return of a share over some months.
bool hasProximityReturns(const TemplateLayout& layout);

// Fills them, up to the company's latest price. Where the first day had none, one of up to `range` days
// before it counts, three at most.
void fillProximityReturns(TFIBXConnection& database, const TemplateLayout& layout, int company, int range,
                          GridDocument& grid);
