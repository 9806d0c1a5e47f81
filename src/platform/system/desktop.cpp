#include "platform/system/desktop.h"

#include <QDesktopServices>
#include <QFileInfo>
#include <QProcess>
#include <QStandardPaths>
#include <QUrl>

QString openDocument(const QString& path)
{
    static const QStringList programs{"exe", "com", "bat",     "cmd", "msi", "scr",      "pif",
                                      "vbs", "vbe", "js",      "jse", "wsf", "ps1",      "reg",
                                      "lnk", "hta", "desktop", "sh",  "run", "appimage", "jar",
                                      "url", "cpl", "msc",     "ws",  "wsh", "py",       "pl"};
    const QFileInfo file(path);
    if (!file.exists())
        return QStringLiteral("File not found: %1").arg(path);
    if (programs.contains(file.suffix().toLower()))
        return QStringLiteral("%1 is a program, not a document.").arg(path);
    if (!QDesktopServices::openUrl(QUrl::fromLocalFile(file.absoluteFilePath())))
        return QStringLiteral("No program was found that opens %1").arg(path);
    return {};
}

QString openAddress(const QString& address)
{
    QString text = address.trimmed();
    if (!text.contains(QLatin1String("://")) &&
        !text.startsWith(QLatin1String("mailto:"), Qt::CaseInsensitive))
        text.prepend(text.contains(u'@') ? QLatin1String("mailto:") : QLatin1String("http://"));
    const QUrl url(text);
    static const QStringList schemes{"http", "https", "mailto"};
    const bool complete =
        url.scheme() == QLatin1String("mailto") ? !url.path().isEmpty() : !url.host().isEmpty();
    if (!url.isValid() || !schemes.contains(url.scheme()) || !complete)
        return QStringLiteral("This is no web or mail address: %1").arg(address);
    if (!QDesktopServices::openUrl(url))
        return QStringLiteral("No program was found that opens %1").arg(address);
    return {};
}

QString composeMail(const Mail& mail)
{
    const QString program = QStandardPaths::findExecutable(QStringLiteral("xdg-email"));
    if (program.isEmpty())
        return QStringLiteral("No mail program was found.");
    QStringList arguments{QStringLiteral("--utf8")};
    if (!mail.subject.isEmpty())
        arguments << QStringLiteral("--subject") << mail.subject;
    if (!mail.body.isEmpty())
        arguments << QStringLiteral("--body") << mail.body;
    for (const QString& path : mail.attachments) {
        if (!QFileInfo::exists(path))
            return QStringLiteral("File not found: %1").arg(path);
        arguments << QStringLiteral("--attach") << QFileInfo(path).absoluteFilePath();
    }
    if (!mail.to.isEmpty())
        arguments << QStringLiteral("mailto:") + QString::fromLatin1(QUrl::toPercentEncoding(mail.to, "@,"));
    if (!QProcess::startDetached(program, arguments))
        return QStringLiteral("The mail program could not be started.");
    return {};
}
