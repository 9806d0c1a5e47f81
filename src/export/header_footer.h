#pragma once

#include <QDateTime>
#include <QStringList>

// What a user wants above and below one print.
struct TCustomHeaderFooter
{
    QString FooterText = {};
    QString HeaderText = {};
    bool MergeHeader = true; // below the window's own header; otherwise in its place
    bool MergeFooter = true; // above the standard footer; otherwise in its place
    bool AllowHeader = false;
    bool AllowFooter = false;
};

// Asks the user; nothing is remembered from one print to the next.
TCustomHeaderFooter ShowHeaderFooterDialog();

// The lines to print. `own` is the header of the window, its lines separated by line ends or "|".
QStringList printHeader(const QString& own, const TCustomHeaderFooter& custom);

// Program, time and, where pages are counted, "Page : 2 of 3". Without pages: pages = 0.
QStringList BuildPrintFooter(const TCustomHeaderFooter& custom, const QDateTime& time, int page = 0,
                             int pages = 0);
