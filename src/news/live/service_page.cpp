#include "news/live/service_page.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/controls/link_label.h"
#include "platform/grid/prof_grid.h"
#include "platform/system/secrets.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/guard.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"
#include "reports/windows/list_with_page.h"

#include <QCloseEvent>
#include <QRegularExpression>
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

ServicePage::ServicePage(Desk& desk) : ReportWindow(desk), page(new ListWithPage(makeGrid("ProfGrid_AF1")))
{
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(0, 0, 0, 0);
    lines->setSpacing(0);
    lines->addWidget(captionBar());
    lines->addWidget(page, 1);
    setFocusProxy(page);
}

void ServicePage::logIn(const QString& request)
{
    m_address = request.section('?', 0, 0);
    const QString form = request.section('?', 1);
    if (QUrl(m_address).scheme() != "https")
        return send(form);
    Secrets::read(Login, this, guarded(this, [this, form](const QString& remembered) {
                      QString login = remembered;
                      if (login.isEmpty()) {
                          login = askForLogin();
                          if (login.isEmpty())
                              return page->showText("<p>The page needs a user name and a password.</p>");
                          Secrets::remember(Login, login);
                      }
                      send(withLogin(form, login));
                  }));
}

void ServicePage::send(const QString& form)
{
    m_sent = form.toLatin1();
    page->post(m_address, m_sent);
}

void ServicePage::closeEvent(QCloseEvent* event)
{
    ReportWindow::closeEvent(event);
    QString address = m_address;
    if (!event->isAccepted() || m_sent.isEmpty() || !address.contains("Login.aspx", Qt::CaseInsensitive))
        return;
    // In a browser that outlives this window until the service has answered.
    WebPages* farewell = WebPages::make(window());
    farewell->widget()->hide();
    const auto end = [farewell] {
        farewell->widget()->deleteLater();
        farewell->deleteLater();
    };
    QObject::connect(farewell, &WebPages::loaded, farewell, end);
    QObject::connect(farewell, &WebPages::failed, farewell, end);
    farewell->post(address.replace("Login.aspx", "Logout.aspx", Qt::CaseInsensitive), m_sent,
                   {{"Content-Type", "application/x-www-form-urlencoded"}});
    m_sent.clear();
}
