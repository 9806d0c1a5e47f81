#pragma once

#include <QObject>
#include <QUrl>

#include <functional>

class QPrinter;
class QWidget;

// A browser for pages on the network, as far as screens need one. WebView is the real one; tests put a
// recording one in its place (support/fake_web_pages.h).
class WebPages : public QObject
{
    Q_OBJECT

public:
    using Headers = QList<std::pair<QByteArray, QByteArray>>;
    using TextReceiver = std::function<void(const QString&)>;
    using Maker = std::function<WebPages*(QWidget* parent)>;

    static WebPages* make(QWidget* parent);    // belongs to the parent, as does its widget
    static Maker setMaker(const Maker& maker); // gives the one before

    virtual QWidget* widget() = 0;
    virtual void open(const QUrl& url) = 0; // http and https; anything else fails
    virtual void post(const QUrl& url, const QByteArray& body, const Headers& headers) = 0;
    virtual QUrl url() const = 0;
    virtual void html(const TextReceiver& receiver) = 0; // answered when the page has given it
    virtual void text(const TextReceiver& receiver) = 0;
    virtual void print(QPrinter& printer,
                       const std::function<void(bool)>& done) = 0; // the printer lives until then

signals:
    void loaded(const QUrl& url);
    void failed(const QUrl& url, const QString& reason);

protected:
    using QObject::QObject;
};
