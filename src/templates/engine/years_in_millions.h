#pragma once

class GridDocument;
struct TemplateLayout;

// Shows what the template marks as money in millions, leaves out years without figures, and turns the rest
// round: the oldest comes first. Captions stand in the second column, remarks in the last three rows.
void ApplyCurrOptColumn(GridDocument& grid, const TemplateLayout& layout);
