#pragma once

#include <QObject>
#include <QSizeF>
#include <QUrl>

#include <functional>

class QWidget;

// A browser for pages on the network, as far as screens need one. WebView is the real one; tests put a
// recording one in its place (support/fake_web_pages.h).
class WebPages : public QObject
{
    Q_OBJECT

public:
    using Headers = QList<std::pair<QByteArray, QByteArray>>;
    using TextReceiver = std::function<void(const QString&)>;
    using Sheets = QList<QByteArray>; // pictures
    using Maker = std::function<WebPages*(QWidget* parent)>;

    static WebPages* make(QWidget* parent);    // belongs to the parent, as does its widget
    static Maker setMaker(const Maker& maker); // gives the one before

    void leave(); // it tells nothing more, and goes with its widget

    virtual QWidget* widget() = 0;
    virtual void open(const QUrl& url) = 0; // http and https; anything else fails
    virtual void post(const QUrl& url, const QByteArray& body, const Headers& headers) = 0;
    virtual void refuseQuestions() = 0; // of the page's scripts: nobody looks at it
    virtual bool canGoBack() const = 0;
    virtual void goBack() = 0;
    virtual QUrl url() const = 0;
    virtual void html(const TextReceiver& receiver) = 0; // answered when the page has given it
    virtual void text(const TextReceiver& receiver) = 0;
    // The page on sheets of this size in points; none when it can't be printed, as a PDF file.
    virtual void print(const QSizeF& sheet, const std::function<void(const Sheets&)>& done) = 0;

signals:
    void loading(bool isLoading);
    void loaded(const QUrl& url); // again when more of it comes later
    void failed(const QUrl& url, const QString& reason);

protected:
    using QObject::QObject;
};
