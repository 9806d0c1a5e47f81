#pragma once

class ReportWindow;
struct BookPeriod;

// The notes that the window's company has published with the results of a period, in a small window of their
// own.
void ShowResultNotesPopup(ReportWindow& window, const BookPeriod& period);
