#pragma once

#include <QTcpServer>
#include <QTcpSocket>
#include <QUrl>

// A server on this computer that gives the same answer to every request and keeps what was asked.
class PageServer : public QTcpServer
{
public:
    explicit PageServer(const QByteArray& answer, const QByteArray& kind = "text/html") : content(answer)
    {
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::newConnection, this, [this, kind] {
            QTcpSocket* socket = nextPendingConnection();
            connect(socket, &QTcpSocket::readyRead, this, [this, socket, kind] {
                received += socket->readAll();
                if (!received.contains("\r\n\r\n") || isSilent ||
                    (received.startsWith("POST") && !received.endsWith(formEnd)))
                    return;
                const QByteArray length = QByteArray::number(content.size() + missing);
                socket->write("HTTP/1.1 " + status + "\r\nContent-Type: " + kind + "\r\n" +
                              (hasLength ? "Content-Length: " + length + "\r\n" : QByteArray()) +
                              "Connection: close\r\n\r\n" + content);
                socket->disconnectFromHost();
            });
        });
    }

    QUrl url(const QString& path) const
    {
        return QUrl(QString("http://127.0.0.1:%1/%2").arg(serverPort()).arg(path));
    }

    QByteArray content;
    QByteArray status = "200 OK";
    int missing = 0; // bytes that it promises and does not send
    bool hasLength = true;
    bool isSilent = false; // takes requests and never answers
    QByteArray formEnd;    // how the form of a POST ends
    QByteArray received;
};
