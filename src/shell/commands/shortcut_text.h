#pragma once

#include <QKeySequence>

// How shortcuts are stored and shown: "Shift+Ctrl+P", "Ctrl+BkSp", "PgDn"; none is an empty text. Reading
// takes any letter case and order; what it can't read is no shortcut.
QString ShortCutToText(const QKeySequence& keys);
QKeySequence TextToShortCut(const QString& text);
