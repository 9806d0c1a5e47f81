#include "news/documents/document_download.h"

#include "platform/page/network_problem.h"
#include "platform/system/saved_file.h"
#include "platform/windows/guard.h"

#include <QDir>
#include <QFileInfo>
#include <QNetworkReply>

namespace {

// Where the server has told no length, the end of the file tells that it is whole.
bool isWhole(const QByteArray& content, const QVariant& length)
{
    constexpr int tail = 1024; // other programs look there, too
    return length.isValid() ? length.toLongLong() == content.size() : content.right(tail).contains("%%EOF");
}

QString problemOf(QNetworkReply& reply)
{
    const int status = reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    if (status >= 400)
        return NetworkProblem::refused(status);
    switch (reply.error()) {
    case QNetworkReply::OperationCanceledError: // after the patience
    case QNetworkReply::TimeoutError:
        return NetworkProblem::Silent;
    case QNetworkReply::SslHandshakeFailedError:
        return NetworkProblem::Untrusted;
    default:
        return NetworkProblem::Unreachable;
    }
}

} // namespace

void DocumentDownload::fetch(const QUrl& url, const QString& path, Done done)
{
    QNetworkRequest request(url);
    request.setTransferTimeout(patience);
    QNetworkReply* reply = m_network.get(request);
    connectGuarded(reply, &QNetworkReply::finished, this, [reply, path, done = std::move(done)] {
        reply->deleteLater();
        const QByteArray content = reply->readAll();
        if (reply->error() != QNetworkReply::NoError) {
            const bool hasAnswered =
                reply->attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt() >= 400;
            return done(problemOf(*reply), hasAnswered);
        }
        if (!content.startsWith("%PDF"))
            return done("The server has no such file.", true);
        if (!isWhole(content, reply->header(QNetworkRequest::ContentLengthHeader)))
            return done("Only a part of the file has come.", true);
        QDir().mkpath(QFileInfo(path).path());
        done(saveFile(path, content), true);
    });
}
