#include "platform/page/web_engine.h"

#include <QCoreApplication>
#include <QOpenGLContext>
#include <QQuickWindow>
#include <QWebEngineHttpRequest>
#include <QWebEngineLoadingInfo>
#include <QWebEnginePage>
#include <QWebEngineProfile>
#include <QWebEngineView>

#include <mutex>

#ifdef Q_OS_UNIX
#include <unistd.h>
#endif

// Exported by Qt for its own modules. The public way is an attribute set before the application exists, which
// makes every start pay for a context that only the browser needs.
void qt_gl_set_global_share_context(QOpenGLContext* context);

namespace {

void prepare()
{
#ifdef Q_OS_UNIX
    if (geteuid() == 0) // for root the sandbox refuses to work, and the browser with it
        qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1");
#endif
    // Drawn without the graphics card, so that the windows around the page go on painting as before; the
    // browser asks for a context all the same.
    QQuickWindow::setSceneGraphBackend("software");
    if (QOpenGLContext::globalShareContext())
        return;
    auto* context = new QOpenGLContext(qApp);
    context->create();
    qt_gl_set_global_share_context(context);
}

// Cookies live as long as the program: a login made in one window holds in the next, and nothing stays on the
// disk.
QWebEngineProfile* profile()
{
    static auto* const shared = new QWebEngineProfile(qApp);
    return shared;
}

class Page : public QWebEnginePage
{
public:
    using QWebEnginePage::QWebEnginePage;

protected:
    bool acceptNavigationRequest(const QUrl& url, NavigationType, bool isMainFrame) override
    {
        const QString scheme = url.scheme();
        return !isMainFrame || scheme == "http" || scheme == "https" || scheme == "about";
    }

    QWebEnginePage* createWindow(WebWindowType) override { return this; } // links for new windows open here
};

class Engine : public QWebEngineView, public WebEngine
{
public:
    Engine(QWidget* parent, const Events& events) : QWebEngineView(parent)
    {
        auto* page = new Page(profile(), this);
        setPage(page);
        connect(page, &QWebEnginePage::loadingChanged, this, [events](const QWebEngineLoadingInfo& info) {
            if (info.status() == QWebEngineLoadingInfo::LoadSucceededStatus)
                events.loaded(info.url());
            else if (info.status() == QWebEngineLoadingInfo::LoadFailedStatus)
                events.failed(info.url(), info.errorString());
        });
    }

    QWidget* widget() override { return this; }

    void load(const Request& request) override
    {
        QWebEngineHttpRequest sent(request.url,
                                   request.isPost ? QWebEngineHttpRequest::Post : QWebEngineHttpRequest::Get);
        if (request.isPost)
            sent.setPostData(request.body);
        for (const auto& [name, value] : request.headers)
            sent.setHeader(name, value);
        QWebEngineView::load(sent);
    }

    QUrl url() const override { return QWebEngineView::url(); }
    void html(const TextReceiver& receiver) override { page()->toHtml(receiver); }
    void text(const TextReceiver& receiver) override { page()->toPlainText(receiver); }

    void print(QPrinter& printer, const std::function<void(bool)>& done) override
    {
        connect(this, &QWebEngineView::printFinished, this, done, Qt::SingleShotConnection);
        QWebEngineView::print(&printer);
    }
};

} // namespace

extern "C" Q_DECL_EXPORT WebEngine* makeWebEngine(QWidget* parent, const WebEngine::Events& events)
{
    static std::once_flag prepared;
    std::call_once(prepared, prepare);
    return new Engine(parent, events);
}
