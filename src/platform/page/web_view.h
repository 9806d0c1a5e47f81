#pragma once

#include "platform/page/page_questions.h"
#include "platform/page/web_engine.h"
#include "platform/page/web_pages.h"

#include <QPointer>
#include <QTimer>

#include <memory>

// The real browser. Until the first page is opened it is an empty widget that costs nothing.
class WebView : public WebPages
{
    Q_OBJECT

public:
    explicit WebView(QWidget* parent);

    static inline int patience = 20000; // with a silent server, in ms

    QWidget* widget() override { return m_widget; }
    void open(const QUrl& url) override;
    void post(const QUrl& url, const QByteArray& body, const Headers& headers) override;
    void refuseQuestions() override { m_isUnseen = true; }
    bool canGoBack() const override { return m_engine && m_engine->canGoBack(); }
    void goBack() override;
    QUrl url() const override;
    void html(const TextReceiver& receiver) override;
    void text(const TextReceiver& receiver) override;
    void print(const QSizeF& sheet, const std::function<void(const Sheets&)>& done) override;

private:
    void load(const WebEngine::Request& request);
    WebEngine* engine();
    WebEngine::Events events();
    void follow(int percent);
    void giveUp();
    void finish(const QUrl& url);
    void tell(const QString& text);
    void fail(const QUrl& url, const QString& reason);

    QPointer<QWidget> m_widget;
    WebEngine* m_engine = nullptr; // lives inside m_widget
    std::shared_ptr<PageQuestions> m_questions; // of the page asked for last
    bool m_isUnseen = false;
    QUrl m_asked; // and not answered yet
    bool m_isStopping = false;
    bool m_isFormKept = false;
    QTimer m_patience;
    bool m_hasBegun = false; // to come
};
