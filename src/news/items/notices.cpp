#include "core/database/connection.h"
#include "core/session/session.h"
#include "news/items/frm_news.h"
#include "platform/grid/grid_document.h"
#include "platform/page/markup.h"
#include "platform/text/date_format.h"
#include "reports/desk.h"
#include "reports/industry_house.h"
#include "reports/screen_registry.h"
#include "reports/windows/list_with_page.h"

namespace {

// Both exchanges may have the same notice. One that is asked for is there however old it is.
const char* const NoticesSql = R"(
    SELECT DISTINCT MARK, SRDT, NOTE FROM SEBI
    WHERE CO_CODE = :CODE AND (SRDT >= (SELECT MAX(SRDT) - 365 FROM SEBI WHERE CO_CODE = :CODE)
                               OR (MARK = :MARK AND SRDT = :DAY))
    ORDER BY SRDT DESC, MARK)";

// What a company told its exchanges in a year. Options: "mark" and "day", the kind and the announcement of
// the notice to show first.
ScreenResult ShowCorporateEventsNotices(const ScreenRequest& request, Desk& desk)
{
    const int mark = request.options.value("mark").toInt();
    const QDate day = request.options.value("day").toDate();
    TRecordSet notices =
        g_Connection->select(NoticesSql, {{"CODE", request.code}, {"MARK", mark}, {"DAY", day}});
    if (notices.Eof())
        return ScreenResult::noData();

    QHash<QString, QString> pages;
    QString first;
    GridDocument captions(2, 0);
    captions.setFixedRows(1);
    captions.setRowFormat(captions.appendRow({"Date", "Note"}), {.bold = true});
    for (; !notices.Eof(); notices.MoveNext()) {
        const QDate announced = notices.FieldAsDate(1);
        const QString date = formatDate(announced, u"dd/MM/yyyy");
        const QString note = notices.FieldAsString(2);
        const QString key = date + note; // several notices may share a day and even a kind
        captions.setRowData(captions.appendRow({date, note}), {.key = key});
        pages.insert(key, "<table align=center width=95%><tr><td><p><B>" + date + "</B><br>" +
                              asMarkup(note) + "</p></td></tr></table>");
        if (first.isEmpty() && notices.FieldAsInteger(0) == mark && announced == day)
            first = key;
    }

    auto* window = desk.windowFor<TNews>(request);
    const QStringList title{"Corporate Events", "General Notice", request.coName};
    window->setWindowTitle(title.join(" - "));
    window->setCaption(title.join(" >> "));
    getIndHouse(*window);
    window->texts->showList(
        captions, 1, [pages](const QString& key) { return std::optional(pages.value(key)); }, first);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowCorporateEventsNotices", ShowCorporateEventsNotices);
});

} // namespace
