#pragma once

class SectionSheet;

// What the share costs compared with consolidated earnings, book value and sales: over the latest twelve
// months, and for each year with prices. They take the place of what the grid holds.
void ShowTtmValuationSection(SectionSheet& sheet);
void ShowValuationRatioSection(SectionSheet& sheet);
