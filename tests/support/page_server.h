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
                if (!received.contains("\r\n\r\n") ||
                    (received.startsWith("POST") && !received.endsWith(formEnd)))
                    return;
                socket->write("HTTP/1.1 200 OK\r\nContent-Type: " + kind +
                              "\r\nContent-Length: " + QByteArray::number(content.size() + missing) +
                              "\r\nConnection: close\r\n\r\n" + content);
                socket->disconnectFromHost();
            });
        });
    }

    QUrl url(const QString& path) const
    {
        return QUrl(QString("http://127.0.0.1:%1/%2").arg(serverPort()).arg(path));
    }

    QByteArray content;
    int missing = 0;    // bytes that it promises and does not send
    QByteArray formEnd; // how the form of a POST ends
    QByteArray received;
};
