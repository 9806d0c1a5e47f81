#pragma once

#include "screener/model/saved/saved_folders.h"

// Asks for the name of a new folder, until it is free or the user gives up, and makes it for all these kinds.
// Empty: there is none.
QString askNewFolder(SavedFolders& folders, const QList<const SavedKind*>& kinds);
