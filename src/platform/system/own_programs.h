#pragma once

#include <QHash>
#include <QObject>
#include <QProcess>

// A process that outlives this program and hears nothing from its terminal. Whoever starts it deletes it once
// it has ended, not before: that would kill it.
QProcess* makeLastingProcess();

// The companion programs that this one has started. Only these can be ended from here; they live on when it
// closes.
class OwnPrograms : public QObject
{
    Q_OBJECT
public:
    using QObject::QObject;
    ~OwnPrograms() override;

    // Empty when started, else why not. Arguments are passed one by one, never through a shell.
    [[nodiscard]] QString start(const QString& program, const QStringList& arguments = {},
                                const QString& folder = {});
    bool isRunning(const QString& program) const;
    void end(const QString& program); // asked to close; ended after five seconds when it doesn't

signals:
    void finished(const QString& program);

private:
    QMultiHash<QString, QProcess*> m_running;
};
