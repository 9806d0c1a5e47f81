#pragma once

#include <QString>

// Why a file must not be written over now: another program has it open, or it is meant to stay as it is.
// Empty: nothing stands against it.
QString whyNotReplace(const QString& path);
// The same asked again until the user has closed the file, or gives up: false.
bool mayReplace(const QString& path);

// With the program of the user's settings: "3" is OpenOffice. Empty when done, else why not.
[[nodiscard]] QString openSaved(const QString& path, const QString& setting);
