#include "screener/model/screener_column.h"

ScreenerColumn::Kind ScreenerColumn::kind() const
{
    const QString path = header.toUpper();
    if (path.contains("USER FORMULA") || path.contains("QX FORMULA") || path.contains("COMMON FORMULA"))
        return Kind::Formula;
    if (path.contains("STOCK RETURN"))
        return Kind::StockReturn;
    if (path.contains("STANDARD DEV"))
        return Kind::Deviation;
    return path.contains(" BETA") ? Kind::Beta : Kind::Field;
}

bool ScreenerColumn::isNumber() const
{
    const QString kind = type.trimmed().toUpper();
    return kind != "C" && kind != "D" && kind != "M";
}

QString ScreenerColumn::shownCaption() const
{
    return QString(caption).remove('[').remove(']').trimmed();
}

QStringList ScreenerColumn::usedCriteria() const
{
    QStringList used;
    for (const QString& criterion : criteria) {
        const QString text = criterion.trimmed();
        if (text.isEmpty())
            break;
        used << text;
    }
    return used;
}
