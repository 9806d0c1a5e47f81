#pragma once

#include "news/archive/news_archive.h"
#include "news/archive/news_filters.h"
#include "reports/windows/list_with_page.h"

// What a search has found: a list with check boxes above the text of an item, in which the words are marked.
class NewsPage : public ListWithPage
{
    Q_OBJECT

public:
    NewsPage(TProfGrid* captions, const QString& caption, const NewsFilters& filters);

    QString caption;
    NewsFilters filters;     // that found them
    bool isSelected = false; // picked out or put together: searching again won't find the same
    const QList<NewsItem>& items() const { return m_items; }
    QList<NewsItem> tickedItems() const;

    int shownNumber() const; // of the item that is read; 0: none

    bool isOutdated() const; // there are other data since, or more in these
    void setOutdated() { m_edition = -1; }
    void startAnew(const NewsFilters& newer); // what is added next comes in the place of all; ticks stay

    // Below those that are there. At first the item of this number is shown, or the first one.
    void add(const QList<NewsItem>& items, int shownNumber = 0);
    void fit(); // once all are there

private:
    QList<NewsItem> m_items;
    QSet<std::pair<QDate, int>> m_ticked; // before it was started anew
    int m_edition;
};
