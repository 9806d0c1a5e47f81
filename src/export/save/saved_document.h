#pragma once

#include "reports/screen_result.h"

#include <functional>

class Desk;

// Why a file must not be written over now: another program has it open, or it is meant to stay as it is.
// Empty: nothing stands against it.
QString whyNotReplace(const QString& path);
// The same asked again until the user has closed the file, or gives up: false.
bool mayReplace(const QString& path);

// Writes a file that the user has named, and opens it. An empty path: he would rather not.
ScreenResult saveAndOpen(const QString& path, const QString& program, Desk& desk,
                         const std::function<QString(const QString& path)>& write);

// With the program of the user's settings: "3" is OpenOffice. Empty when done, else why not.
[[nodiscard]] QString openSaved(const QString& path, const QString& setting);
