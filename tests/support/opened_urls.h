#pragma once

#include <QObject>
#include <QStringList>

class QUrl;

// While it lives, addresses that the desktop would open come here.
class OpenedUrls : public QObject
{
    Q_OBJECT

public:
    OpenedUrls();
    ~OpenedUrls() override;

    const QStringList& urls() const { return m_urls; }

private:
    Q_INVOKABLE void take(const QUrl& url);

    QStringList m_urls;
};
