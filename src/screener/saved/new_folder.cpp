#include "screener/saved/new_folder.h"

#include "platform/windows/dialogs.h"
#include "platform/windows/messages.h"

QString askNewFolder(SavedFolders& folders, const QList<const SavedKind*>& kinds)
{
    QString name = "New Folder";
    while (!kinds.isEmpty()) {
        const std::optional<QString> answer = Dialogs::text("Ender Folder Name", "New Folder Name", name);
        if (!answer)
            break;
        name = answer->trimmed();
        if (name.isEmpty())
            continue;
        if (std::ranges::any_of(kinds, [&](const SavedKind* kind) { return folders.isTaken(*kind, name); })) {
            Messages::show("Folder Already Exists");
            continue;
        }
        folders.add(kinds, name);
        Messages::show("The Folder is added successfully.");
        return name;
    }
    return {};
}
