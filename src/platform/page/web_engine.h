#pragma once

#include <QByteArray>
#include <QString>
#include <QUrl>

#include <functional>

class QPrinter;
class QWidget;

// What the browser library offers. The library is loaded when the first page is opened, because only few
// sessions need it and linking it would slow every start; so this interface has no code that both sides would
// have to share.
class WebEngine
{
public:
    using TextReceiver = std::function<void(const QString&)>;
    struct Events
    {
        std::function<void(const QUrl&)> loaded;
        std::function<void(const QUrl&, const QString& reason)> failed;
    };
    struct Request
    {
        QUrl url;
        bool isPost = false;
        QByteArray body;
        QList<std::pair<QByteArray, QByteArray>> headers;
    };

    virtual ~WebEngine() = default;
    virtual QWidget* widget() = 0; // its parent deletes it, and this object goes with it
    virtual void load(const Request& request) = 0;
    virtual QUrl url() const = 0;
    virtual void html(const TextReceiver& receiver) = 0;
    virtual void text(const TextReceiver& receiver) = 0;
    virtual void print(QPrinter& printer, const std::function<void(bool)>& done) = 0;
};

extern "C" using MakeWebEngine = WebEngine * (QWidget * parent, const WebEngine::Events& events);
