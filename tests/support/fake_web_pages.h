#pragma once

#include "platform/page/web_pages.h"

#include <QPointer>
#include <QWidget>

// While one lives, no browser opens a page: it records what screens ask for and answers with the prepared
// page, after the call as a real one does.
class FakeWebPages
{
public:
    struct Request
    {
        QUrl url;
        bool isPost;
        QByteArray body;
        WebPages::Headers headers;
    };

    FakeWebPages()
        : m_before(WebPages::setMaker([this](QWidget* parent) { return new Browser(*this, parent); }))
    {
    }
    ~FakeWebPages() { WebPages::setMaker(m_before); }
    FakeWebPages(const FakeWebPages&) = delete;
    FakeWebPages& operator=(const FakeWebPages&) = delete;

    QList<Request> requests;
    QString html, text; // of every page
    QString failure;    // when set, no page loads
    WebPages::Sheets sheets;

private:
    class Browser : public WebPages
    {
    public:
        Browser(FakeWebPages& fake, QWidget* parent)
            : WebPages(parent), m_fake(fake), m_widget(new QWidget(parent))
        {
        }

        QWidget* widget() override { return m_widget; }
        void open(const QUrl& url) override { load({url, false, {}, {}}); }
        void post(const QUrl& url, const QByteArray& body, const Headers& headers) override
        {
            load({url, true, body, headers});
        }
        void refuseQuestions() override {}
        bool canGoBack() const override { return false; }
        void goBack() override {}
        QUrl url() const override { return m_url; }
        void html(const TextReceiver& receiver) override { receiver(m_fake.html); }
        void text(const TextReceiver& receiver) override { receiver(m_fake.text); }
        void print(const QSizeF&, const std::function<void(const Sheets&)>& done) override
        {
            done(m_fake.sheets);
        }

    private:
        void load(const Request& request)
        {
            m_fake.requests << request;
            m_url = request.url;
            QMetaObject::invokeMethod(
                this,
                [this, url = m_url, failure = m_fake.failure] {
                    if (failure.isEmpty())
                        emit loaded(url);
                    else
                        emit failed(url, failure);
                },
                Qt::QueuedConnection);
        }

        FakeWebPages& m_fake;
        QPointer<QWidget> m_widget;
        QUrl m_url;
    };

    WebPages::Maker m_before;
};
