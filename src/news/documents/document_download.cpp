#include "news/documents/document_download.h"

#include "platform/system/saved_file.h"
#include "platform/windows/guard.h"

#include <QDir>
#include <QFileInfo>
#include <QNetworkReply>

void DocumentDownload::fetch(const QUrl& url, const QString& path, Done done)
{
    constexpr int patience = 30000; // without a sign of life
    QNetworkRequest request(url);
    request.setTransferTimeout(patience);
    QNetworkReply* reply = m_network.get(request);
    connectGuarded(reply, &QNetworkReply::finished, this, [reply, path, done = std::move(done)] {
        reply->deleteLater();
        const QByteArray content = reply->readAll();
        const QVariant length = reply->header(QNetworkRequest::ContentLengthHeader);
        if (reply->error() != QNetworkReply::NoError)
            return done(reply->errorString());
        if (!content.startsWith("%PDF") || (length.isValid() && length.toLongLong() != content.size()))
            return done("The server has no such file.");
        QDir().mkpath(QFileInfo(path).path());
        done(saveFile(path, content));
    });
}
