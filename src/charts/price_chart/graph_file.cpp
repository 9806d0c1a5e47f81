#include "charts/price_chart/graph_file.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/system/saved_file.h"
#include "platform/text/windows1252.h"

#include <QFile>
#include <QFileInfo>

namespace {

const char* const FirstLine = "Quorindale2002 Graph";

// As the database names the code: the file may come from elsewhere.
QString nameOf(int code)
{
    if (code == SensexCode)
        return "Sensex";
    if (code == NiftyCode)
        return "Nifty";
    return g_Connection->selectValue("SELECT CO_NAME FROM MASTER WHERE CO_CODE = ?", {code}).toString();
}

} // namespace

QString saveGraphFile(const QString& path, const QList<PlottedSeries>& series)
{
    QStringList lines{FirstLine};
    for (const PlottedSeries& plotted : series)
        lines << plotted.name + "|" + QString::number(plotted.code);
    return saveFile(path, toWindows1252(lines.join("\r\n") + "\r\n"));
}

QString loadGraphFile(const QString& path, QList<PlottedSeries>& series)
{
    if (QFileInfo(path).suffix().compare("qgr", Qt::CaseInsensitive) != 0)
        return "Invalid File Format";
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return path + " could not be read: " + file.errorString();
    constexpr qint64 mostBytes = 1'000'000; // far more than any chart has lines
    QStringList lines = fromWindows1252(file.read(mostBytes)).split('\n');
    lines.removeFirst();

    QStringList unknown;
    for (const QString& each : std::as_const(lines)) {
        const QString line = each.trimmed();
        if (line.isEmpty())
            continue;
        const int code = line.section('|', -1).trimmed().toInt();
        const QString name = code > 0 ? nameOf(code) : QString();
        if (name.isEmpty())
            unknown << line;
        else
            series << PlottedSeries{name, code};
    }
    if (unknown.isEmpty())
        return {};
    constexpr int mostNamed = 5;
    return "Not in the database: " +
           unknown.first(std::min<qsizetype>(unknown.size(), mostNamed)).join(", ") +
           (unknown.size() > mostNamed ? ", ..." : "");
}
