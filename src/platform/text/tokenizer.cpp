#include "platform/text/tokenizer.h"

#include <algorithm>

QStringList StringTokenizer(const QString& text, const QString& separator, bool skipEmpty)
{
    QStringList items;
    QString rest = text;
    for (qsizetype at = rest.indexOf(separator); at >= 0 && !separator.isEmpty();
         at = rest.indexOf(separator)) {
        const QString item = rest.left(at).trimmed();
        if (!skipEmpty || !item.isEmpty())
            items << item;
        rest = rest.mid(at + separator.size()).trimmed();
    }
    if (!rest.isEmpty())
        items << rest.trimmed();
    return items;
}

QStringList StringTokenizerSpace(const QString& text, const QString& separator)
{
    if (separator.isEmpty())
        return text.isEmpty() ? QStringList() : QStringList{text};
    QStringList items = text.split(separator);
    if (items.last().isEmpty())
        items.removeLast();
    return items;
}

int InStr(int from, const QString& text, const QString& sub)
{
    return from < 1 || sub.isEmpty() ? 0 : int(text.mid(from - 1).indexOf(sub)) + 1;
}

QString Reverse(const QString& text)
{
    QString result = text;
    std::reverse(result.begin(), result.end());
    return result;
}

int posRev(const QString& text, QChar ch)
{
    if (text.trimmed().isEmpty())
        return 0;
    const qsizetype at = text.lastIndexOf(ch);
    return int(at < 0 ? text.size() : at) + 1;
}
