#include "platform/text/name_list.h"

#include <algorithm>

namespace {

bool isLess(QStringView a, QStringView b)
{
    return a.compare(b, Qt::CaseInsensitive) < 0;
}

bool needsQuotes(const QString& text)
{
    return std::any_of(text.begin(), text.end(), [](QChar c) { return c <= u' ' || c == u',' || c == u'"'; });
}

} // namespace

NameList::NameList(Mode mode) : m_mode(mode) {}

NameList::NameList(const QStringList& items, Mode mode) : m_mode(mode), m_items(items)
{
    if (mode == AsAdded)
        return;
    std::stable_sort(m_items.begin(), m_items.end(), isLess);
    if (mode == SortedUnique) {
        const auto same = [](const QString& a, const QString& b) {
            return a.compare(b, Qt::CaseInsensitive) == 0;
        };
        m_items.erase(std::unique(m_items.begin(), m_items.end(), same), m_items.end());
    }
}

int NameList::add(const QString& text)
{
    if (m_mode == AsAdded) {
        m_items << text;
        return count() - 1;
    }
    const int known = m_mode == SortedUnique ? indexOf(text) : -1;
    if (known >= 0)
        return known;
    const auto place = std::upper_bound(m_items.cbegin(), m_items.cend(), text, isLess);
    const int index = int(place - m_items.cbegin());
    m_items.insert(index, text);
    return index;
}

int NameList::indexOf(QStringView text) const
{
    if (m_mode == AsAdded) {
        const auto same = [text](const QString& item) {
            return text.compare(item, Qt::CaseInsensitive) == 0;
        };
        const auto found = std::find_if(m_items.begin(), m_items.end(), same);
        return found == m_items.end() ? -1 : int(found - m_items.begin());
    }
    const auto place = std::lower_bound(m_items.begin(), m_items.end(), text, isLess);
    return place != m_items.end() && !isLess(text, *place) ? int(place - m_items.begin()) : -1;
}

QString NameList::commaText() const
{
    if (m_items.size() == 1 && m_items.first().isEmpty())
        return QStringLiteral("\"\"");
    QStringList parts;
    for (QString item : m_items) {
        if (needsQuotes(item))
            item = u'"' + item.replace(u'"', QStringLiteral("\"\"")) + u'"';
        parts << item;
    }
    return parts.join(u',');
}

QStringList NameList::fromCommaText(QStringView text)
{
    QStringList items;
    qsizetype at = 0;
    const auto skipBlanks = [&] {
        while (at < text.size() && text[at] <= u' ')
            ++at;
    };
    skipBlanks();
    while (at < text.size()) {
        QString item;
        if (text[at] == u'"') {
            for (++at; at < text.size(); ++at) {
                if (text[at] == u'"' && (++at >= text.size() || text[at] != u'"'))
                    break;
                item += text[at];
            }
        } else {
            while (at < text.size() && text[at] > u' ' && text[at] != u',')
                item += text[at++];
        }
        items << item;
        skipBlanks();
        if (at < text.size() && text[at] == u',') {
            ++at;
            skipBlanks();
            if (at == text.size())
                items << QString();
        }
    }
    return items;
}
