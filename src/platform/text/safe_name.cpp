#include "platform/text/safe_name.h"

#include <QCryptographicHash>
#include <QRegularExpression>

QString safeTableName(QStringView userId)
{
    constexpr int most = 20, hashDigits = 8;
    const QString wanted = userId.toString().toUpper();
    QString name;
    for (const QChar c : wanted)
        name += (c >= u'A' && c <= u'Z') || (c >= u'0' && c <= u'9') ? c : QChar(u'_');
    if (name == wanted && !name.isEmpty() && name.size() <= most)
        return name;
    const QByteArray hash = QCryptographicHash::hash(wanted.toUtf8(), QCryptographicHash::Sha256).toHex();
    return name.left(most - hashDigits - 1) + u'_' + QString::fromLatin1(hash.left(hashDigits)).toUpper();
}

QString safeFileName(QStringView text)
{
    static const QRegularExpression refused(QStringLiteral(R"([\x00-\x1F\x7F/\\:*?"<>|])"));
    static const QRegularExpression device(QStringLiteral(R"(^(CON|PRN|AUX|NUL|COM\d|LPT\d)(\.|$))"),
                                           QRegularExpression::CaseInsensitiveOption);
    QString name = text.trimmed().toString();
    name.replace(refused, QStringLiteral("_"));
    while (name.toUtf8().size() > 200)
        name.chop(1);
    while (name.endsWith(u'.') || name.endsWith(u' '))
        name.chop(1);
    if (name.isEmpty() || name.contains(device))
        name.prepend(u'_');
    return name;
}
