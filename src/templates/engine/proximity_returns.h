#pragma once

class GridDocument;
class TFIBXConnection;
struct TemplateLayout;

// Marks the cells for the return of a share over some months. False: the template has none.
bool markProximityReturns(const TemplateLayout& layout, GridDocument& grid);

// Fills them, up to the company's latest price. Where the first day had none, one of up to `range` days
// before it counts, three at most.
void fillProximityReturns(TFIBXConnection& database, int company, int range, GridDocument& grid);
