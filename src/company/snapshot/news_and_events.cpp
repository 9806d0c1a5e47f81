#include "company/snapshot/news_and_events.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/text/date_format.h"
#include "reports/screen_request.h"

#include <QRegularExpression>

namespace {

const char* const NewsSql =
    "SELECT FIRST 4 DISTINCT \"DATE\", CAPTION, SR_NO FROM NEWSCODE WHERE CO_CODE = ? "
    "ORDER BY \"DATE\" DESC, SR_NO DESC";
const char* const EventsSql = "SELECT * FROM SEBI WHERE CO_CODE = ?";

struct EventKind
{
    int mark;
    const char* date;  // column that is shown
    const char* order; // column that tells the latest one
    const char* text;
    const char* separator = ""; // before the detail, where there is one
    const char* detail = "";    // column
};
const EventKind Kinds[] = {{4, "FROMDATE", "FROMDATE", "Board Meetings", " - ", "NOTE"},
                           {2, "FROMDATE", "FROMDATE", "Record Date", " - ", "REMARK"},
                           {12, "FROMDATE", "FROMDATE", "Ex-Dividend", " -", "REMARK"},
                           {18, "SRDT", "SRDT", "Bonus Announcement", " -", "REMARK"},
                           {15, "XDATE", "XDATE", "Ex Bonus", " -", "REMARK"},
                           {39, "REDATE", "REDATE", "Stock Split", " -", "AMOUNT"},
                           {1, "TODATE", "FROMDATE", "Book Closure", " -", "REMARK"},
                           {14, "XDATE", "XDATE", "Ex Rights", " -", "REMARK"},
                           {17, "SRDT", "SRDT", "Rights Announcement", " -", "REMARK"},
                           {45, "FROMDATE", "FROMDATE", "AGM Date"}};

// What a board meeting is about, as far as it can be told from its notice.
QString meetingText(const QString& note)
{
    static const QRegularExpression audited("FINANCIAL|(?<!UN)(?<!UN-)AUDIT(I)?ED",
                                            QRegularExpression::CaseInsensitiveOption);
    if (!note.contains("QUARTER", Qt::CaseInsensitive))
        return {};
    return note.contains(audited) ? "Quarterly & Audited Financial Results" : "Quarterly Results";
}

GridDocument listOf(const QString& title, const QString& heading)
{
    GridDocument grid(2, 2);
    grid.setFixedRows(2);
    grid.setText(0, 0, title);
    grid.merge(0, 0, 1, 0);
    grid.setRowTexts(1, {"Date", heading});
    grid.setFormat(QRect(0, 0, 2, 2), {.bold = true});
    grid.setColumnFormat(1, {.wrap = true});
    return grid;
}

} // namespace

GridDocument latestNews(int company)
{
    GridDocument grid = listOf("News", "Caption");
    TRecordSet items = g_Connection->select(NewsSql, {company});
    for (; !items.Eof(); items.MoveNext()) {
        const int row =
            grid.appendRow({formatDate(items.FieldAsDate(0), u"dd/MM/yyyy"), items.FieldAsString(1)});
        grid.setRowData(row, {.key = "NEWS", .tags = {{"item", items.FieldAsString(2)}}});
    }
    return grid;
}

GridDocument latestEvents(int company)
{
    struct Event
    {
        QDate date;
        QString text;
        QVariantMap notice;
    };
    QList<Event> latest;
    TRecordSet events = g_Connection->select(EventsSql, {company});
    for (const EventKind& kind : Kinds) {
        QDate newest;
        Event event;
        for (events.MoveFirst(); !events.Eof(); events.MoveNext()) {
            const QDate order = events.FieldByNameAsDate(kind.order);
            if (events.FieldByNameAsInteger("MARK") != kind.mark || (newest.isValid() && order <= newest))
                continue;
            constexpr int longestText = 70;
            QString detail = *kind.detail ? events.FieldByNameAsString(kind.detail).trimmed() : QString();
            detail = kind.mark == Kinds[0].mark ? meetingText(detail) : detail.left(longestText);
            newest = order;
            event = {events.FieldByNameAsDate(kind.date),
                     detail.isEmpty() ? QString(kind.text) : kind.text + (kind.separator + detail),
                     {{"mark", kind.mark}, {"day", events.FieldByNameAsDate("SRDT")}}};
        }
        if (!event.text.isEmpty())
            latest << event;
    }
    std::stable_sort(latest.begin(), latest.end(),
                     [](const Event& a, const Event& b) { return a.date > b.date; });

    GridDocument grid = listOf("Corporate Events", "Events");
    for (const Event& event : std::as_const(latest)) {
        const int row = grid.appendRow({formatDate(event.date, u"dd/MM/yyyy"), event.text});
        grid.setRowData(row, {.key = "GENERAL NOTICE", .tags = event.notice});
    }
    return grid;
}

ScreenRequest requestFor(const RowData& row, const ScreenRequest& company)
{
    ScreenRequest request;
    request.module = "COMPANY";
    request.hParent = request.dParent = "NEWS";
    request.hChild = request.dChild = row.key;
    request.code = company.code;
    request.coName = company.coName;
    request.options = row.tags;
    return request;
}
