#include "platform/page/web_view.h"

#include "platform/system/log.h"

#include <QCoreApplication>
#include <QLibrary>
#include <QVBoxLayout>

namespace {

WebPages::Maker& maker()
{
    static WebPages::Maker current;
    return current;
}

// Beside the program, or where an installation keeps libraries.
MakeWebEngine* loadEngine()
{
    const QString folder = QCoreApplication::applicationDirPath();
    QString error;
    for (const QString& place : {folder, folder + "/../lib/quorindale", folder + "/../src"}) {
        QLibrary library(place + "/quorindale_web");
        if (auto* make = reinterpret_cast<MakeWebEngine*>(library.resolve("makeWebEngine")))
            return make;
        error += library.errorString() + '\n';
    }
    qCWarning(systemLog).noquote() << "The browser cannot be loaded:" << error;
    return nullptr;
}

} // namespace

WebPages* WebPages::make(QWidget* parent)
{
    return maker() ? maker()(parent) : new WebView(parent);
}

WebPages::Maker WebPages::setMaker(const Maker& newMaker)
{
    return std::exchange(maker(), newMaker);
}

WebView::WebView(QWidget* parent) : WebPages(parent), m_widget(new QWidget(parent))
{
    auto* layout = new QVBoxLayout(m_widget);
    layout->setContentsMargins(0, 0, 0, 0);
    m_widget->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
}

WebEngine* WebView::engine()
{
    static MakeWebEngine* const make = loadEngine();
    if (m_engine || !make || !m_widget)
        return m_engine;
    const QPointer<WebView> self(this); // the browser outlives this object while their parent dies
    m_engine = make(m_widget, {[self](const QUrl& url) {
                                   if (self)
                                       emit self->loaded(url);
                               },
                               [self](const QUrl& url, const QString& reason) {
                                   if (self)
                                       emit self->failed(url, reason);
                               }});
    m_widget->layout()->addWidget(m_engine->widget());
    return m_engine;
}

void WebView::open(const QUrl& url)
{
    load({url, false, {}, {}});
}

void WebView::post(const QUrl& url, const QByteArray& body, const Headers& headers)
{
    load({url, true, body, headers});
}

void WebView::load(const WebEngine::Request& request)
{
    const auto fail = [&](const QString& reason) {
        QMetaObject::invokeMethod(
            this, [this, url = request.url, reason] { emit failed(url, reason); }, Qt::QueuedConnection);
    };
    if (!request.url.isValid() || request.url.host().isEmpty() ||
        (request.url.scheme() != "http" && request.url.scheme() != "https"))
        fail("This is not an address on the network.");
    else if (WebEngine* browser = engine())
        browser->load(request);
    else
        fail("Pages on the network cannot be shown: the browser part of the program is missing.");
}

QUrl WebView::url() const
{
    return m_engine ? m_engine->url() : QUrl();
}

void WebView::html(const TextReceiver& receiver)
{
    m_engine ? m_engine->html(receiver) : receiver({});
}

void WebView::text(const TextReceiver& receiver)
{
    m_engine ? m_engine->text(receiver) : receiver({});
}

void WebView::print(QPrinter& printer, const std::function<void(bool)>& done)
{
    m_engine ? m_engine->print(printer, done) : done(false);
}
