#pragma once

#include <QString>
#include <QStringList>

class Desk;
class TFrmBsPL;
struct ScreenRequest;

// What the user chose last in the option bar of a statement; the next statement window starts with it, as
// long as one is open.
inline QString FinanceDetailMode; // "Condensed", ...
inline QString FinanceAnnualMode; // "Reported" or "Annualised"
inline QString FinanceViewMode;   // "Actual", "Common Size", ...
inline QString FinanceBaseYear;   // base year, or caption of the base row

// Screens that open unseen, for a file or a printer, leave his choices alone.
bool isForUser(const Desk& desk);

// The text that the request asks for with an option, else the one that the open window shows in a list, else
// the one remembered.
QString wantedChoice(const ScreenRequest& request, const char* option, const TFrmBsPL* window,
                     const char* list, const QString& remembered = {});
// The entry with that text, whatever its letter case; none: the first one.
QString entryOf(const QStringList& entries, const QString& text);
