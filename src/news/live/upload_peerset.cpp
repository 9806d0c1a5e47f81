#include "core/database/connection.h"
#include "core/session/session.h"
#include "news/live/service_login.h"
#include "platform/page/web_pages.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"

#include <QPointer>

namespace {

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
        pages->leave(); // one answer is enough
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
    readLogin(qApp, guarded(qApp, [=](const QString& remembered) {
                  const QString login = remembered.isEmpty() ? askForLogin() : remembered;
                  if (login.isEmpty()) {
                      Messages::show("Peerset '" + name + "' was saved, but not uploaded.");
                      return;
                  }
                  if (remembered.isEmpty())
                      rememberLogin(login);
                  sendPeerset(address, withLogin(page.section('?', 1), login) + set, name, place);
              }));
    return ScreenResult::nothing();
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("UploadPeersetOnline", UploadPeersetOnline);
});

} // namespace
