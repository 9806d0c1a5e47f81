#pragma once

#include "screener/model/saved/saved_folders.h"
#include "screener/model/saved/screener_store.h"

// A folder with what the user can reach in it, by name. What lies in none that is there is in the first one.
struct FiledItems
{
    SavedFolder folder;
    QList<ListedItem> items;
};
QList<FiledItems> filedItems(const SavedKind& kind, bool withFields = false);
