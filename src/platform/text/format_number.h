#pragma once

#include <QString>

#include <optional>

// Shows a number after a pattern of "#", "0", "," and ".": "0.00", "#,##0.00", "0", "#.##", "000000".
// The shortest decimal text of the value is rounded, half away from zero: 2.675 in "0.00" gives "2.68".
// "." is the decimal mark in every locale, and nothing is ever shown as "-0.00". Other characters before and
// after the pattern are shown as they are: 7.5 in "0.00%" gives "7.50%". What is no finite number gives an
// empty text.
QString formatNumber(double value, QStringView pattern);

// The number that a cell's text stands for ("1,234.50", "12,34,567", "(12.5)", "7.5%", "1.5E+10", blanks
// around it); nothing for a text that is no number.
std::optional<double> cellNumber(QStringView text);
