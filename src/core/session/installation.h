#pragma once

#include "platform/system/secrets.h"

#include <QString>

// Settings of the installation by their names: "Datapath", "TempDir", "UserId", "Connectivity", ... Any
// letter case; a missing one is empty.
QString GetRegistryValue(const QString& name);
// Empty when saved, else a text for the user that says why not.
[[nodiscard]] QString SetRegistryValue(const QString& name, const QString& text);

// The remembered passwords "Pwd" and "HTTPPwd". One that an older version left among the settings moves to
// the key store.
void readRememberedPassword(const QString& name, QObject* context, Secrets::Answer answer);

// How older versions wrote their settings. It hides nothing.
QString ShiftText(const QString& text, bool encode);

// Where the database is, from the settings file in the data folder: a file, or "server:path". A path without
// a folder is below the data folder. Empty when the file does not tell.
QString GetIniDataPath(const QString& folder);
