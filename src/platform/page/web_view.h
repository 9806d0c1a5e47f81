#pragma once

#include "platform/page/web_engine.h"
#include "platform/page/web_pages.h"

#include <QPointer>

// The real browser. Until the first page is opened it is an empty widget that costs nothing.
class WebView : public WebPages
{
    Q_OBJECT

public:
    explicit WebView(QWidget* parent);

    QWidget* widget() override { return m_widget; }
    void open(const QUrl& url) override;
    void post(const QUrl& url, const QByteArray& body, const Headers& headers) override;
    QUrl url() const override;
    void html(const TextReceiver& receiver) override;
    void text(const TextReceiver& receiver) override;
    void print(QPrinter& printer, const std::function<void(bool)>& done) override;

private:
    void load(const WebEngine::Request& request);
    WebEngine* engine();

    QPointer<QWidget> m_widget;
    WebEngine* m_engine = nullptr; // lives inside m_widget
};
