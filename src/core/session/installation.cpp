#include "core/session/installation.h"

#include "platform/system/data_paths.h"
#include "platform/system/settings.h"
#include "platform/text/windows1252.h"
#include "platform/windows/messages.h"

#include <QFile>
#include <QRegularExpression>

QString GetRegistryValue(const QString& name)
{
    return Settings().value(name);
}

QString SetRegistryValue(const QString& name, const QString& text)
{
    return Settings().setValue(name, text);
}

void readRememberedPassword(const QString& name, QObject* context, Secrets::Answer answer)
{
    Settings settings;
    const QString shifted = settings.value(name);
    if (shifted.isEmpty()) {
        Secrets::read(name, context, std::move(answer));
        return;
    }
    const QString password = ShiftText(shifted, false);
    Secrets::remember(name, password);
    if (const QString problem = settings.remove(name); !problem.isEmpty())
        Messages::error(problem);
    answer(password);
}

QString ShiftText(const QString& text, bool encode)
{
    QByteArray bytes = toWindows1252(text);
    for (qsizetype i = 0; i < bytes.size(); ++i) {
        const qsizetype shift = bytes.size() + i + 1;
        bytes[i] = static_cast<char>(encode ? bytes[i] + shift : bytes[i] - shift);
    }
    return fromWindows1252(bytes);
}

QString GetIniDataPath(const QString& folder)
{
    const DataPaths paths(folder);
    QFile file(paths.existing("tavekINI.INI"));
    if (file.fileName().isEmpty())
        return {};
    if (!file.open(QFile::ReadOnly)) {
        Messages::error("Error in reading INI file");
        return {};
    }
    static const QRegularExpression section(R"(^\s*\[\s*(.*?)\s*\])");
    static const QRegularExpression entry(R"~(^\s*ActPath\s*=\s*"?(.*?)"?\s*$)~",
                                          QRegularExpression::CaseInsensitiveOption);
    QString path;
    bool inSection = false;
    for (const QString& line : fromWindows1252(file.readAll()).split('\n')) {
        if (const auto start = section.match(line); start.hasMatch())
            inSection = start.captured(1).compare("DataPath", Qt::CaseInsensitive) == 0;
        else if (const auto found = entry.match(line); inSection && path.isEmpty() && found.hasMatch())
            path = found.captured(1);
    }
    static const QRegularExpression folderOrServer(R"([\\/:])");
    return path.isEmpty() || path.contains(folderOrServer) ? path : paths.resolve(path);
}
