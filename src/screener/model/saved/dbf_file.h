#pragma once

#include <QString>

class GridDocument;

// The shown columns and rows of a sheet as a dBASE file, without the numbers of its rows. Columns of nothing
// but numbers or dates are stored as such; other texts have room for 254 letters. Empty when done, else why
// not; an older file stays then.
[[nodiscard]] QString saveDbf(const GridDocument& sheet, const QString& path);
