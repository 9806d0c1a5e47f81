#include "platform/windows/icon.h"

#include "platform/system/log.h"

#include <QFile>
#include <QHash>

static void registerIcons()
{
    Q_INIT_RESOURCE(icons); // a static library's resources are not found otherwise
}

QIcon icon(const QString& name)
{
    static QHash<QString, QIcon> known;
    const auto found = known.constFind(name);
    if (found != known.cend())
        return *found;
    registerIcons();
    const QString path = QStringLiteral(":/icons/%1.svg").arg(name);
    if (!QFile::exists(path)) {
        qCWarning(uiLog) << "no icon named" << name;
        return {};
    }
    QIcon result(path);
    result.addFile(path, {}, QIcon::Selected); // chosen tree nodes keep their colours
    return *known.insert(name, result);
}
