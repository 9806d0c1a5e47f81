#include "core/login/password.h"

#include <QCryptographicHash>
#include <QRandomGenerator>
#include <QStringList>

#include <openssl/evp.h>

#include <array>

namespace {

const QString scheme = QStringLiteral("pbkdf2-sha256");
constexpr int iterations = 200000;
constexpr int mostIterations = 10000000; // a damaged row must not keep the login busy for minutes

QByteArray derive(const QString& password, const QByteArray& salt, int rounds)
{
    const QByteArray text = password.trimmed().toUtf8();
    QByteArray key(32, '\0');
    const int done = PKCS5_PBKDF2_HMAC(
        text.constData(), int(text.size()), reinterpret_cast<const uchar*>(salt.constData()),
        int(salt.size()), rounds, EVP_sha256(), int(key.size()), reinterpret_cast<uchar*>(key.data()));
    if (!done)
        throw std::runtime_error("The password could not be hashed");
    return key;
}

// Takes the same time wherever the first difference lies.
bool equal(const QByteArray& a, const QByteArray& b)
{
    if (a.size() != b.size())
        return false;
    uchar difference = 0;
    for (qsizetype i = 0; i < a.size(); ++i)
        difference |= uchar(a[i]) ^ uchar(b[i]);
    return difference == 0;
}

QByteArray digest(const QString& text)
{
    return QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Sha256);
}

} // namespace

bool isHashedPassword(const QString& stored)
{
    return stored.startsWith(scheme + u'$');
}

QString hashPassword(const QString& password)
{
    std::array<quint32, 4> random;
    QRandomGenerator::system()->fillRange(random.data(), random.size());
    const QByteArray salt(reinterpret_cast<const char*>(random.data()), sizeof random);
    const QByteArray hash = derive(password, salt, iterations);
    return QStringList{scheme, QString::number(iterations), salt.toBase64(), hash.toBase64()}.join(u'$');
}

bool verifyPassword(const QString& password, const QString& stored)
{
    if (!isHashedPassword(stored)) {
        const QString old = stored.trimmed();
        return !old.isEmpty() && equal(digest(password.trimmed()), digest(old));
    }
    const QStringList parts = stored.trimmed().split(u'$');
    const int rounds = parts.value(1).toInt();
    const QByteArray hash = QByteArray::fromBase64(parts.value(3).toLatin1());
    if (parts.size() != 4 || rounds < 1 || rounds > mostIterations || hash.isEmpty())
        return false;
    return equal(derive(password, QByteArray::fromBase64(parts.at(2).toLatin1()), rounds), hash);
}
