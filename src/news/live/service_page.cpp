#include "news/live/service_page.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "news/live/service_login.h"
#include "platform/controls/link_label.h"
#include "platform/controls/option_bar.h"
#include "platform/grid/prof_grid.h"
#include "platform/windows/guard.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"
#include "reports/windows/list_with_page.h"

#include <QCloseEvent>
#include <QEventLoopLocker>
#include <QGuiApplication>
#include <QPointer>
#include <QPushButton>
#include <QTimer>
#include <QVBoxLayout>

namespace {

// Tells a service that its user leaves. It outlives the window until the service has answered, and the
// program waits for that too, though not long.
class Farewell : public QObject
{
public:
    Farewell(QWidget* place, const QUrl& address, const QByteArray& form)
        : QObject(place), m_pages(WebPages::make(place))
    {
        m_pages->widget()->hide();
        m_pages->refuseQuestions();
        connect(m_pages, &WebPages::loaded, this, &QObject::deleteLater);
        connect(m_pages, &WebPages::failed, this, &QObject::deleteLater);
        constexpr int longest = 10000, longestAtTheEnd = 2000;
        QTimer::singleShot(longest, this, &QObject::deleteLater);
        connect(qApp, &QGuiApplication::lastWindowClosed, this,
                [this] { QTimer::singleShot(longestAtTheEnd, this, &QObject::deleteLater); });
        m_pages->post(address, form, {{"Content-Type", "application/x-www-form-urlencoded"}});
    }

    ~Farewell() override
    {
        if (m_pages)
            m_pages->leave();
    }

private:
    const QPointer<WebPages> m_pages;
    const QEventLoopLocker m_programStays;
};

// Options: "kind", the page by its name among the installed programs.
ScreenResult OpenServicePage(const ScreenRequest& asked, Desk& desk)
{
    const TRecordSet row =
        g_Connection->select("SELECT TRIM(TPCNAME), TPCPARAM FROM TPCMAS WHERE TPCEXE = ? AND ACTIVE = 'T'",
                             {asked.options.value("kind").toString()});
    if (row.Eof() || row.FieldAsString(1).isEmpty())
        return ScreenResult::message("This page is not set up.");
    ScreenRequest request;
    request.module = request.hParent = request.dParent = "ONLINE SERVICE";
    request.hChild = request.dChild = request.coName = row.FieldAsString(0);
    if (ServicePage* open = desk.findWindow<ServicePage>(request))
        return ScreenResult::window(open);
    auto* window = new ServicePage(desk);
    window->setIdentity(request);
    window->setProperty("tabText", request.dChild);
    window->setWindowTitle(request.dChild);
    window->setCaption(request.dChild);
    window->logIn(row.FieldAsString(1));
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("OpenServicePage", OpenServicePage); });

} // namespace

ServicePage::ServicePage(Desk& desk)
    : ReportWindow(desk), page(new ListWithPage(makeGrid("ProfGrid_AF1"))), m_options(new OptionBar)
{
    auto* const other = m_options->add("BtnLogin", new QPushButton("Other Login..."));
    m_options->showControls({"BtnLogin"});
    m_options->hide();
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->setSpacing(0);
    lines->addWidget(captionBar());
    lines->addWidget(page, 1);
    lines->addWidget(m_options);
    setFocusProxy(page);
    connectGuarded(other, &QPushButton::clicked, this, [this] {
        if (const QString login = askForLogin(); !login.isEmpty())
            logOut([this, login] { useNew(login); });
    });
}

void ServicePage::logIn(const QString& request)
{
    m_address = request.section('?', 0, 0);
    m_form = request.section('?', 1);
    if (QUrl(m_address).scheme() != "https")
        return send(m_form);
    m_options->show();
    readLogin(this, guarded(this, [this](const QString& remembered) {
                  if (!remembered.isEmpty())
                      return send(withLogin(m_form, remembered));
                  const QString login = askForLogin();
                  if (login.isEmpty())
                      return page->showText("<p>The page needs a user name and a password.</p>");
                  useNew(login);
              }));
}

void ServicePage::useNew(const QString& login)
{
    rememberLogin(login);
    send(withLogin(m_form, login));
}

void ServicePage::send(const QString& form)
{
    m_sent = form.toLatin1();
    page->post(m_address, m_sent);
}

PrintObjects ServicePage::GetPrintObject(bool) const
{
    PrintObjects objects;
    objects.items = {page->printable()};
    return objects;
}

void ServicePage::closeEvent(QCloseEvent* event)
{
    ReportWindow::closeEvent(event);
    if (event->isAccepted())
        logOut([] {});
}

void ServicePage::logOut(const std::function<void()>& next)
{
    QString address = m_address;
    const QByteArray form = std::exchange(m_sent, {});
    if (form.isEmpty() || !address.contains("Login.aspx", Qt::CaseInsensitive))
        return next();
    address.replace("Login.aspx", "Logout.aspx", Qt::CaseInsensitive);
    auto* farewell = new Farewell(window(), address, form);
    connectGuarded(farewell, &QObject::destroyed, this, next);
}
