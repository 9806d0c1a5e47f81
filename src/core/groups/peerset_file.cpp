#include "core/groups/peerset_file.h"

#include "platform/system/saved_file.h"
#include "platform/text/windows1252.h"

#include <QFile>

QString savePeersetFile(const QString& path, const QList<DomainItem>& companies)
{
    QString text = "QuorindalePlus Peerset\r\n";
    for (const DomainItem& company : companies)
        text += company.name + "|" + company.code + "\r\n";
    return saveFile(path, toWindows1252(text));
}

std::optional<QList<DomainItem>> readPeersetFile(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return {};
    QStringList lines = fromWindows1252(file.readAll()).remove('\r').split('\n');
    lines.removeFirst(); // its title
    QList<DomainItem> companies;
    for (const QString& line : std::as_const(lines)) {
        const qsizetype bar = line.indexOf('|');
        const QString code = line.mid(bar + 1).trimmed();
        if (!code.isEmpty())
            companies << DomainItem{line.left(std::max<qsizetype>(bar, 0)), code};
    }
    return companies;
}
