#pragma once

#include <QObject>

// Tells when the system asks the program to end: at the end of a session, or "kill". The database engine
// would swallow the signal otherwise, so make this one after the database is open.
class EndSignal : public QObject
{
    Q_OBJECT

public:
    explicit EndSignal(QObject* parent = nullptr);
    ~EndSignal() override;

signals:
    void received();
};
