#include "platform/system/desktop.h"

#include "platform/system/own_programs.h"

#include <QDesktopServices>
#include <QElapsedTimer>
#include <QFileInfo>
#include <QStandardPaths>
#include <QUrl>

#include <utility>

namespace {

ProblemReceiver tellLate;
UrlOpener openInstead;

// A program of the desktop that looks for the right one and starts it. Some stay until that ends, and give
// then what it gave.
bool start(const QString& program, const QStringList& arguments, const QString& problem)
{
    QProcess* const process = makeLastingProcess();
    QElapsedTimer time;
    time.start();
    QObject::connect(process, &QProcess::finished, process, [process, time, problem](int code) {
        constexpr int longestSearch = 30000;
        process->deleteLater();
        if (code != 0 && time.elapsed() < longestSearch && tellLate)
            tellLate(problem);
    });
    process->start(program, arguments);
    if (process->waitForStarted())
        return true;
    delete process;
    return false;
}

// Empty when it is on its way.
QString open(const QUrl& url, const QString& name)
{
    const QString problem = QStringLiteral("No program was found that opens %1").arg(name);
    if (openInstead) {
        openInstead(url);
        return {};
    }
    const QString opener = QStandardPaths::findExecutable(QStringLiteral("xdg-open"));
    const bool isOpening =
        opener.isEmpty()
            ? QDesktopServices::openUrl(url)
            : start(opener, {url.isLocalFile() ? url.toLocalFile() : url.toString(QUrl::FullyEncoded)},
                    problem);
    return isOpening ? QString() : problem;
}

} // namespace

ProblemReceiver setLateProblemReceiver(ProblemReceiver receiver)
{
    return std::exchange(tellLate, std::move(receiver));
}

UrlOpener setUrlOpener(UrlOpener opener)
{
    return std::exchange(openInstead, std::move(opener));
}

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
    return open(QUrl::fromLocalFile(file.absoluteFilePath()), path);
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
    return open(url, address);
}

QString composeMail(const Mail& mail)
{
    const QString problem = QStringLiteral("No mail program was found.");
    const QString program = QStandardPaths::findExecutable(QStringLiteral("xdg-email"));
    if (program.isEmpty())
        return problem;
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
    return start(program, arguments, problem) ? QString() : problem;
}
