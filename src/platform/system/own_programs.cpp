#include "platform/system/own_programs.h"

#include <QTimer>

#ifdef Q_OS_UNIX
#include <unistd.h>
#endif

QProcess* makeLastingProcess()
{
    auto* process = new QProcess;
    process->setStandardInputFile(QProcess::nullDevice());
    process->setStandardOutputFile(QProcess::nullDevice());
    process->setStandardErrorFile(QProcess::nullDevice());
#ifdef Q_OS_UNIX
    process->setChildProcessModifier([] { ::setsid(); });
#endif
    return process;
}

OwnPrograms::~OwnPrograms()
{
    // Destroying a QProcess kills its program, which may hold unsaved work.
    for (QProcess* process : std::as_const(m_running))
        process->disconnect();
}

QString OwnPrograms::start(const QString& program, const QStringList& arguments, const QString& folder)
{
    QProcess* const process = makeLastingProcess();
    process->setWorkingDirectory(folder);
    process->start(program, arguments);
    if (!process->waitForStarted()) {
        const QString reason = process->errorString();
        delete process;
        return QStringLiteral("%1 could not be started: %2").arg(program, reason);
    }
    m_running.insert(program, process);
    connect(process, &QProcess::finished, this, [this, program, process] {
        m_running.remove(program, process);
        process->deleteLater();
        emit finished(program);
    });
    return {};
}

bool OwnPrograms::isRunning(const QString& program) const
{
    return m_running.contains(program);
}

void OwnPrograms::end(const QString& program)
{
    for (QProcess* process : m_running.values(program)) {
        process->terminate();
        QTimer::singleShot(5000, process, &QProcess::kill);
    }
}
