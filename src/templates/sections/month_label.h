#pragma once

#include <QString>

// Of the end of a quarter: "202603" becomes "Mar2026". Other texts stay.
QString monthLabel(const QString& text);
