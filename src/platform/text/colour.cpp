#include "platform/text/colour.h"

QColor colourFromBgr(quint32 value)
{
    return QColor(value & 0xFF, (value >> 8) & 0xFF, (value >> 16) & 0xFF);
}

quint32 colourToBgr(const QColor& colour)
{
    return quint32(colour.red()) | quint32(colour.green()) << 8 | quint32(colour.blue()) << 16;
}

std::optional<QColor> colourFromText(QStringView text)
{
    text = text.trimmed();
    bool ok = false;
    const quint32 value = text.startsWith(u'$') ? text.sliced(1).toUInt(&ok, 16) : text.toUInt(&ok, 10);
    if (!ok || value > 0xFFFFFF)
        return {};
    return colourFromBgr(value);
}

QString colourToText(const QColor& colour)
{
    return QStringLiteral("$%1").arg(colourToBgr(colour), 8, 16, QLatin1Char('0')).toUpper();
}
