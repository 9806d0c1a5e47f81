#include "news/archive/news_search.h"

#include "core/database/connection.h"
#include "core/session/session.h"

namespace {

const char* const WeekSql = R"(
    SELECT N.SR_NO, N."DATE", P.ACT_PUBNAME, N.CAPTION
    FROM %1 N %2 LEFT JOIN PUBMASTER P ON P.PUBCODE = N.PUBCODE
    WHERE N."DATE" >= :DAYFROM AND N."DATE" < :DAYAFTER AND %3 ORDER BY N."DATE" DESC, N.SR_NO DESC)";

} // namespace

NewsSearch::NewsSearch(const NewsFilters& filters, QObject* parent)
    : QObject(parent), m_condition(conditionOf(filters)), m_readsTexts(!filters.words.isEmpty()),
      m_archive(newsArchive()), m_first(filters.days.first), m_last(filters.days.last)
{
    m_next.setInterval(0);
    connect(&m_next, &QTimer::timeout, this, &NewsSearch::step);
    m_next.start();
}

void NewsSearch::step()
{
    try {
        if (!searchWeek()) {
            m_next.stop();
            emit finished();
        }
    } catch (const DatabaseError& error) {
        m_next.stop();
        emit failed(error.message());
    }
}

bool NewsSearch::searchWeek()
{
    while (!m_archive.isEmpty() && m_last < m_archive.first().days.first)
        m_archive.removeFirst();
    if (m_archive.isEmpty() || m_last < m_first)
        return false;
    const NewsHalfYear& half = m_archive.first();
    m_last = std::min(m_last, half.days.last);
    const QDate from = std::max({m_last.addDays(-6), half.days.first, m_first});

    SqlValues values = m_condition.values;
    values.add("DAYFROM", from);
    values.add("DAYAFTER", m_last.addDays(1));
    const QString texts = m_readsTexts ? "JOIN " + half.texts + " T ON T.SR_NO = N.SR_NO" : QString();
    QList<NewsItem> items;
    for (TRecordSet rows =
             g_Connection->select(QString(WeekSql).arg(half.captions, texts, m_condition.sql), values);
         !rows.Eof(); rows.MoveNext())
        items << NewsItem{rows.FieldAsInteger(0), rows.FieldAsDate(1), rows.FieldAsString(2),
                          rows.FieldAsString(3)};
    m_last = from.addDays(-1);
    if (!items.isEmpty())
        emit found(items);
    return true;
}
