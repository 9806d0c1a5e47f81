#pragma once

#include <QStringList>

// An ordered list of texts that is searched without regard to letter case; sorted and free of doubles when
// asked for.
class NameList
{
public:
    enum Mode { AsAdded, Sorted, SortedUnique };

    explicit NameList(Mode mode = AsAdded);
    NameList(const QStringList& items, Mode mode = AsAdded);

    int add(const QString& text);        // its index, or that of the equal text already there in SortedUnique
    int indexOf(QStringView text) const; // -1 when absent
    bool contains(QStringView text) const { return indexOf(text) >= 0; }
    int count() const { return int(m_items.size()); }
    bool isEmpty() const { return m_items.isEmpty(); }
    const QString& at(int index) const { return m_items.at(index); }
    const QStringList& items() const { return m_items; }

    // Items joined by ",", quoted with "..." where they hold blanks, commas or quotes.
    QString commaText() const;
    static QStringList fromCommaText(QStringView text); // items end at "," or at a blank outside quotes

private:
    Mode m_mode;
    QStringList m_items;
};
