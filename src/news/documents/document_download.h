#pragma once

#include <QNetworkAccessManager>

#include <functional>

// Fetches PDF files. One counts only when all of it has come and it is one: a server that knows no such file
// may answer with a page that says so.
class DocumentDownload : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    static inline int patience = 30000; // without a sign of life, in ms

    // An empty problem: the file is there. Without a connection the next file would not come either.
    using Done = std::function<void(const QString& problem, bool isConnected)>;
    void fetch(const QUrl& url, const QString& path, Done done);

private:
    QNetworkAccessManager m_network;
};
