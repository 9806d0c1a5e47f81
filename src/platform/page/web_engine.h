#pragma once

#include <QByteArray>
#include <QList>
#include <QSizeF>
#include <QString>
#include <QUrl>

#include <functional>
#include <optional>

class QWidget;

// What the browser library offers. The library is loaded when the first page is opened, because only few
// sessions need it and linking it would slow every start; so this interface has no code that both sides would
// have to share.
class WebEngine
{
public:
    enum class Failure {
        Refused,     // by the server, with an HTTP status
        Unreachable, // no connection
        Untrusted,   // a certificate
        NoPage,      // a file, or nothing
        Other
    };
    enum class Question { Message, YesNo, Text };

    using TextReceiver = std::function<void(const QString&)>;
    using Sheets = QList<QByteArray>; // pictures; none: it can't be printed
    using SheetsReceiver = std::function<void(const Sheets&)>;

    struct Events
    {
        std::function<void(int percent)> loading; // 100: it has come or not, but nothing more will
        std::function<void(const QUrl&)> loaded;
        std::function<void(const QUrl&, Failure, int status)> failed;
        std::function<void()>
            formKept; // another page is asked for: it was to get the form without encryption
        // Of the page's scripts. Nothing: the user refuses, or says no.
        std::function<std::optional<QString>(Question, const QString& text, const QString& start)> asked;
        std::function<QString(const QString& name)> saving; // where a file goes; empty: nowhere
        std::function<void(const QString& path, bool isWhole)> saved;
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
    virtual void stop() = 0;
    virtual bool canGoBack() const = 0;
    virtual void goBack() = 0;
    virtual QUrl url() const = 0;
    virtual void html(const TextReceiver& receiver) = 0;
    virtual void text(const TextReceiver& receiver) = 0;
    virtual void print(const QSizeF& sheet, const SheetsReceiver& receiver) = 0; // in points
};

extern "C" using MakeWebEngine = WebEngine * (QWidget * parent, const WebEngine::Events& events);
