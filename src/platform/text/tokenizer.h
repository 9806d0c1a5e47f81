#pragma once

#include <QStringList>

// The splitters of "|"-separated node texts. Callers rely on their treatment of blanks, empty items and the
// last item: "A||B" gives A, an empty item and B; "A|B|" gives A and B; SkipEmpty drops only items that end
// at a separator.
QStringList StringTokenizer(const QString& text, const QString& separator, bool skipEmpty = false);

// The same without any trimming.
QStringList StringTokenizerSpace(const QString& text, const QString& separator);

// Position of sub in text from position `from` on, counted from there (1 = at `from`); 0 when absent.
int InStr(int from, const QString& text, const QString& sub);

QString Reverse(const QString& text);

// Position of the last ch, counted from 1; length + 1 when absent, 0 for a blank text.
int posRev(const QString& text, QChar ch);
