#pragma once

#include <QString>

// The user id as part of the name of a table: letters, digits and "_", upper case, at most 20 characters. Two
// ids that differ only in what is replaced get different names.
QString safeTableName(QStringView userId);

// Any text as the name of a file: no separators, no characters that a file system refuses, never empty, "."
// or "..".
QString safeFileName(QStringView text);
