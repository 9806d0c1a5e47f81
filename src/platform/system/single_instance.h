#pragma once

#include <QLocalServer>
#include <QLockFile>
#include <QObject>

// Lets a program run once per user and purpose. A later start makes the first one come forward and should
// end.
class SingleInstance : public QObject
{
    Q_OBJECT

public:
    explicit SingleInstance(const QString& purpose);

    bool isFirst() const { return m_first; }
    bool callFirst() const; // false when it doesn't answer

signals:
    void called(); // by a later start

private:
    QString m_name;
    QLockFile m_lock;
    QLocalServer m_server;
    bool m_first = false;
};
