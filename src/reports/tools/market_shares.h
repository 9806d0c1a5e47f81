#pragma once

#include <QStringList>

class GridDocument;

// Figures of a fact sheet in per cent of the row above its sort row, or of its last row. Price-earnings
// ratios are no parts of anything and stay. Shares are no money, whatever currency the figures were shown in.
void showMarketShares(GridDocument& grid);

// The choice that fact sheets offer: their figures as such or as shares.
inline const QStringList FigureChoices = {"Actual", "Market Share"};
