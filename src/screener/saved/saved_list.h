#pragma once

#include "screener/model/saved/screener_store.h"

#include <functional>

class ListCombo;

// Saved items of one kind in a drop-down list, under their folders.
class SavedList
{
public:
    // `first` stands above them all; nothing there: no such entry.
    void fill(ListCombo& list, const SavedKind& kind,
              const std::function<bool(const ListedItem&)>& isWanted = {}, const QString& first = {});
    const ListedItem* at(int entry) const;    // null: another entry
    int indexOf(const SavedItem& item) const; // -1: it isn't there

private:
    QList<std::optional<ListedItem>> m_entries;
};
