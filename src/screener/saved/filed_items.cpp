#include "screener/saved/filed_items.h"

#include "core/session/session.h"

QList<FiledItems> filedItems(const SavedKind& kind, bool withFields)
{
    QList<FiledItems> filed;
    for (const SavedFolder& folder : SavedFolders(*g_Connection, g_UserId).of(kind))
        filed << FiledItems{folder, {}};
    for (const ListedItem& item : ScreenerStore(*g_Connection, g_UserId).items(kind, withFields)) {
        const auto own = std::ranges::find_if(filed, [&item](const FiledItems& each) {
            return item.folder.compare(each.folder.id, Qt::CaseInsensitive) == 0;
        });
        (own == filed.end() ? filed.first() : *own).items << item;
    }
    return filed;
}
