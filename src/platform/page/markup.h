#pragma once

#include <QString>

// Texts of the database, for pages. Some hold markup, most are plain, and none says which.

// Tags stay tags. A "<" that begins none is a character, as in "profit < sales"; so is "&".
QString asMarkup(const QString& text);

// The same for running text: an empty line ends a paragraph, other line ends are blanks.
QString FormatStr(QString text);

// Marks these words in any letter case, as they are written here; never within a tag.
QString markWords(const QString& markup, const QStringList& words);
