#pragma once

#include "news/archive/news_archive.h"
#include "news/archive/news_filters.h"

#include <QObject>
#include <QTimer>

// Searches the archive a week at a time, the newest first, between the other events of the program.
class NewsSearch : public QObject
{
    Q_OBJECT

public:
    explicit NewsSearch(const NewsFilters& filters, QObject* parent = nullptr);

    void pause() { m_next.stop(); }
    void resume() { m_next.start(); }
    bool isPaused() const { return !m_next.isActive(); }

signals:
    void found(const QList<NewsItem>& items); // newest first; not emitted for a week without any
    void finished();
    void failed(const QString& reason);

private:
    void step();
    bool searchWeek(); // false: there is none left

    const NewsCondition m_condition;
    const QStringList m_words;
    const bool m_areAll;
    QList<NewsHalfYear> m_archive; // that is still to be searched
    QDate m_first, m_last;
    QTimer m_next;
};
