#pragma once

#include "core/prices/price_chart.h"

// A file that keeps which companies and indices a chart shows, by name and code. Prices and dates are not in
// it. Both give an empty text, or one for the user that says what went wrong.

[[nodiscard]] QString saveGraphFile(const QString& path, const QList<PlottedSeries>& series);
// Lines that name no company or index are left out and told of.
[[nodiscard]] QString loadGraphFile(const QString& path, QList<PlottedSeries>& series);
