#include "news/live/service_page.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/controls/link_label.h"
#include "platform/controls/option_bar.h"
#include "platform/grid/prof_grid.h"
#include "platform/system/secrets.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"
#include "reports/windows/list_with_page.h"

#include <QCloseEvent>
#include <QEventLoopLocker>
#include <QGuiApplication>
#include <QPointer>
#include <QPushButton>
#include <QRegularExpression>
#include <QTimer>
#include <QVBoxLayout>

namespace {

const char* const Login = "ServiceLogin"; // in the key store: user, line end, password

// Empty when the user gives none.
QString askForLogin()
{
    const QString user =
        Dialogs::text("Login of the online service", "User name").value_or(QString()).trimmed();
    if (user.isEmpty())
        return {};
    const QString password =
        Dialogs::text("Login of the online service", "Password", {}, QLineEdit::Password).value_or(QString());
    return password.isEmpty() ? QString() : user + '\n' + password;
}

QString withLogin(const QString& form, const QString& login)
{
    static const QRegularExpression placeholder("UserName|Password",
                                                QRegularExpression::CaseInsensitiveOption);
    const QString user = login.section('\n', 0, 0) + "|" + g_UserId, password = login.section('\n', 1);
    QString filled;
    qsizetype end = 0;
    for (const QRegularExpressionMatch& found : placeholder.globalMatch(form)) {
        const bool isUser = found.captured().startsWith('U', Qt::CaseInsensitive);
        filled += form.mid(end, found.capturedStart() - end) +
                  QString::fromLatin1(QUrl::toPercentEncoding(isUser ? user : password));
        end = found.capturedEnd();
    }
    return filled + form.mid(end);
}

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
        if (!m_pages)
            return;
        m_pages->widget()->deleteLater();
        m_pages->deleteLater();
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

QString encoded(const QString& text)
{
    return QString::fromLatin1(QUrl::toPercentEncoding(text));
}

void sendPeerset(const QString& address, const QString& form, const QString& name, QWidget* place)
{
    WebPages* pages = WebPages::make(place);
    pages->widget()->hide();
    pages->refuseQuestions();
    const auto tell = [pages, name](const QString& problem) {
        pages->disconnect(); // one answer is enough
        pages->widget()->deleteLater();
        pages->deleteLater();
        Messages::show(problem.isEmpty() ? "Peerset '" + name + "' Saved & Uploaded Successfully"
                                         : "Peerset '" + name + "' was saved, but not uploaded: " + problem);
    };
    connectGuarded(pages, &WebPages::loaded, pages, [tell](const QUrl& url) {
        const bool isTaken = !url.path().endsWith("Login.aspx", Qt::CaseInsensitive);
        tell(isTaken ? QString() : "the service refuses the login.");
    });
    connectGuarded(pages, &WebPages::failed, pages,
                   [tell](const QUrl&, const QString& reason) { tell(reason); });
    pages->post(address, form.toLatin1(), {{"Content-Type", "application/x-www-form-urlencoded"}});
}

// A peer set that has just been saved, for the site of live prices: the request has its name and the codes of
// its companies. The user hears of it when the service has answered.
ScreenResult UploadPeersetOnline(const ScreenRequest& request, Desk& desk)
{
    const QString name = request.hChild;
    const QString page =
        g_Connection->selectValue("SELECT TPCPARAM FROM TPCMAS WHERE TPCEXE = 'IE1' AND ACTIVE = 'T'")
            .toString();
    QString address = page.section('?', 0, 0);
    const bool isKnown = address.contains("Login.aspx", Qt::CaseInsensitive);
    if (!isKnown || QUrl(address).scheme() != "https")
        return ScreenResult::message("Peerset '" + name +
                                     "' was saved, but not uploaded: the service has no safe address.");
    address.replace("Login.aspx", "saveoffline.aspx", Qt::CaseInsensitive);
    const QString set = "&Name=" + encoded(name) + "&Code=" + encoded(request.codes.join(','));
    const ReportWindow* shown = desk.windows().value(0);
    const QPointer<QWidget> place = shown ? shown->window() : nullptr;
    Secrets::read(Login, qApp, guarded(qApp, [=](const QString& remembered) {
                      const QString login = remembered.isEmpty() ? askForLogin() : remembered;
                      if (login.isEmpty()) {
                          Messages::show("Peerset '" + name + "' was saved, but not uploaded.");
                          return;
                      }
                      if (remembered.isEmpty())
                          Secrets::remember(Login, login);
                      sendPeerset(address, withLogin(page.section('?', 1), login) + set, name, place);
                  }));
    return ScreenResult::nothing();
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("OpenServicePage", OpenServicePage);
    registry.add("UploadPeersetOnline", UploadPeersetOnline);
});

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
    Secrets::read(Login, this, guarded(this, [this](const QString& remembered) {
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
    Secrets::remember(Login, login);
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
