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
    const NewsFilters filters; // that found them
    const QList<NewsItem>& items() const { return m_items; }
    QList<NewsItem> tickedItems() const;

    void add(const QList<NewsItem>& items); // below those that are there
    void fit();                             // once all are there

private:
    QList<NewsItem> m_items;
};
