#include "screener/saved/filed_items.h"

#include "core/session/session.h"

QList<FiledItems> filedItems(const SavedKind& kind, bool withFields)
{
    const QList<ListedItem> items = ScreenerStore(*g_Connection, g_UserId).items(kind, withFields);
    QList<FiledItems> filed;
    for (const SavedFolder& folder : SavedFolders(*g_Connection, g_UserId).of(kind)) {
        filed << FiledItems{folder, {}};
        for (const ListedItem& item : items) {
            if (item.folder.compare(folder.id, Qt::CaseInsensitive) == 0)
                filed.last().items << item;
        }
    }
    return filed;
}
