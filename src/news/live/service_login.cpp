#include "news/live/service_login.h"

#include "core/session/session.h"
#include "platform/system/secrets.h"
#include "platform/windows/dialogs.h"

#include <QLineEdit>
#include <QRegularExpression>
#include <QUrl>

static const char* const Login = "ServiceLogin"; // its name in the key store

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

void readLogin(QObject* context, const std::function<void(const QString& login)>& receiver)
{
    Secrets::read(Login, context, receiver);
}

void rememberLogin(const QString& login)
{
    Secrets::remember(Login, login);
}
