#pragma once

#include <QString>

#include <optional>

// Shows a number after a pattern of "#", "0", "," and ".": "0.00", "#,##0.00", "0", "#.##", "0.00%".
// The decimal text is rounded, half away from zero: 2.675 in "0.00" gives "2.68".
// "." is the decimal mark in every locale, and nothing is ever shown as "-0.00".
QString formatNumber(double value, QStringView pattern);

// The number that a cell's text stands for ("1,234.50", "(12.5)", "7.5%", blanks around it); nothing for a text that
// is no number.
std::optional<double> cellNumber(QStringView text);
