#pragma once

#include <QString>

// What the user chose last in the option bar of a statement; the next statement window starts with it, as
// long as one is open.
inline QString FinanceDetailMode; // "Condensed", ...
inline QString FinanceAnnualMode; // "Reported" or "Annualised"
inline QString FinanceViewMode;   // "Actual", "Common Size", ...
inline QString FinanceBaseYear;   // base year, or caption of the base row
