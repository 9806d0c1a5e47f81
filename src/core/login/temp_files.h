#pragma once

#include <QString>

// The logged-in user's own folder for temporary files, g_TempDir, below the one in the settings. Where that
// can't be used, the system's takes its place, and the text for the user says so.
[[nodiscard]] QString useTempFolder();

// A path in it for a file of this name. The folder is made again where the desktop has cleared it away.
// Throws when there can be none.
QString tempFile(const QString& name);

void clearTempFiles();
