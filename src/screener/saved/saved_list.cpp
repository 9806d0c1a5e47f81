#include "screener/saved/saved_list.h"

#include "platform/controls/list_combo.h"
#include "platform/windows/icon.h"
#include "screener/saved/filed_items.h"

void SavedList::fill(ListCombo& list, const SavedKind& kind,
                     const std::function<bool(const ListedItem&)>& isWanted, const QString& first)
{
    QStringList texts;
    QList<QIcon> pictures;
    m_entries.clear();
    const auto add = [&](const QString& text, const QIcon& picture, const std::optional<ListedItem>& item) {
        texts << text;
        pictures << picture;
        m_entries << item;
    };
    if (!first.isEmpty())
        add(first, {}, {});
    for (const auto& [folder, items] : filedItems(kind)) {
        add(folder.name, icon("folder"), {});
        for (const ListedItem& item : items) {
            if (!isWanted || isWanted(item))
                add("      " + item.name, icon(item.hasOutput ? "grid" : "leaf"), item);
        }
    }
    list.setEntries(texts);
    list.setPictures(pictures);
}

const ListedItem* SavedList::at(int entry) const
{
    const bool isItem = entry >= 0 && entry < m_entries.size() && m_entries[entry];
    return isItem ? &*m_entries[entry] : nullptr;
}

int SavedList::indexOf(const SavedItem& item) const
{
    for (int entry = 0; entry < m_entries.size(); ++entry) {
        if (m_entries[entry] && m_entries[entry]->isSame(item))
            return entry;
    }
    return -1;
}
