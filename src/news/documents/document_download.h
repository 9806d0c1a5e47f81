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

    using Done = std::function<void(const QString& problem)>; // empty: the file is there
    void fetch(const QUrl& url, const QString& path, Done done);

private:
    QNetworkAccessManager m_network;
};
