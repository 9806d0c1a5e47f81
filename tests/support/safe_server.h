#pragma once

#include <QSslCertificate>
#include <QSslConfiguration>
#include <QSslKey>
#include <QSslServer>
#include <QTcpSocket>
#include <QUrl>

// A server with encryption that sends every request on to another address. Its certificate is nobody's.
class SafeServer : public QSslServer
{
public:
    SafeServer(const QByteArray& status, const QUrl& next)
    {
        QSslConfiguration encryption = QSslConfiguration::defaultConfiguration();
        encryption.setLocalCertificate(QSslCertificate(certificate));
        encryption.setPrivateKey(QSslKey(key, QSsl::Ec));
        setSslConfiguration(encryption);
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::pendingConnectionAvailable, this, [this, status, next] {
            QTcpSocket* socket = nextPendingConnection();
            connect(socket, &QTcpSocket::readyRead, this, [this, socket, status, next] {
                received += socket->readAll();
                socket->write("HTTP/1.1 " + status + "\r\nLocation: " + next.toEncoded() +
                              "\r\nContent-Length: 0\r\nConnection: close\r\n\r\n");
                socket->disconnectFromHost();
            });
        });
    }

    QUrl url(const QString& path) const
    {
        return QUrl(QString("https://127.0.0.1:%1/%2").arg(serverPort()).arg(path));
    }

    QByteArray received;

private:
    static constexpr auto key = R"(-----BEGIN EC PRIVATE KEY-----
MHcCAQEEIFgXguXD8rPOuRUyF9ZVyJdOwS8hoah1r5ug4m4f4wx5oAoGCCqGSM49
AwEHoUQDQgAE2+cT/gFc8yHO7Zz7QN+xyibyUbnX+W32KORcKljwUwyLE0CwPFus
emzDLQvLdbohBUdG50vTvkRn5ijjVFP+tA==
-----END EC PRIVATE KEY-----
)";
    static constexpr auto certificate = R"(-----BEGIN CERTIFICATE-----
MIIBkTCCATagAwIBAgIUEqWQ0iOGDgpwLGiD65ha1UFDxgswCgYIKoZIzj0EAwIw
FDESMBAGA1UEAwwJMTI3LjAuMC4xMCAXDTI3MDEwMTAzMDMzN1oYDzIxMjYxMjA4
MDMwMzM3WjAUMRIwEAYDVQQDDAkxMjcuMC4wLjEwWTATBgcqhkjOPQIBBggqhkjO
PQMBBwNCAATb5xP+AVzzIc7tnPtA37HKJvJRudf5bfYo5FwqWPBTDIsTQLA8W6x6
bMMtC8t1uiEFR0bnS9O+RGfmKONUU/60o2QwYjAdBgNVHQ4EFgQUqkjziKell2A3
T/lbl3brroFPP+AwHwYDVR0jBBgwFoAUqkjziKell2A3T/lbl3brroFPP+AwDwYD
VR0TAQH/BAUwAwEB/zAPBgNVHREECDAGhwR/AAABMAoGCCqGSM49BAMCA0kAMEYC
IQCh40/4eCEcLl2tD1Y1D6PuiqacevgjC30npxSEgrlwYQIhAKb+WdvtHnNX0+kl
84cEEHDn2UJlwGLigNNhwJ1kokE0
-----END CERTIFICATE-----
)";
};
