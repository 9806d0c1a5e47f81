#include "reports/tools/graph_note.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/text/colour.h"
#include "platform/text/date_format.h"
#include "platform/text/today.h"
#include "reports/report_window.h"

namespace {

const std::pair<SeriesKind, const char*> Kinds[] = {
    {SeriesKind::Bar, "TBarSeries"}, {SeriesKind::Line, "TLineSeries"}, {SeriesKind::Area, "TAreaSeries"}};

QString yesNo(bool yes)
{
    return yes ? "True" : "False";
}

bool isYes(const QString& text)
{
    return text.trimmed().compare("True", Qt::CaseInsensitive) == 0;
}

const QString OfWindow =
    " FROM GRAPHNOTE WHERE UPPER(USERID) = ? AND TRIM(UPPER(GRAPHTITLE)) LIKE ? ESCAPE '\\'";

SqlValues valuesOf(const ReportWindow& window)
{
    return {g_UserId.toUpper(), ScreenRequest::titleUnderAnyName(window.identity().title())};
}

} // namespace

void saveGraphNote(ReportWindow& window, const GraphNote& note)
{
    QString series;
    for (const auto& [kind, name] : Kinds)
        series = kind == note.kind ? name : series;
    const ScreenRequest& shown = window.identity();
    g_Connection->execute("INSERT INTO GRAPHNOTE (USERID, CODE, \"MODULE\", SUBJECT, GRAPHVALUES, GRAPHDATE, "
                          "GRAPHTITLE, MARKS, POINTS, THREED, COLOR, SERIES) "
                          "VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
                          {g_UserId, shown.code, shown.module, note.title.left(255),
                           comparisonText(note.comparison), formatDate(today(), u"MM/dd/yyyy"), shown.title(),
                           yesNo(note.marks), yesNo(note.points), yesNo(note.isSolid),
                           colourToText(note.colour), series});
    emit window.identityChanged(); // there is a graph to view now
}

bool hasGraphNote(const ReportWindow& window)
{
    return !g_Connection->selectValue("SELECT FIRST 1 1" + OfWindow, valuesOf(window)).isNull();
}

std::optional<GraphNote> latestGraphNote(const ReportWindow& window)
{
    const TRecordSet row =
        g_Connection->select("SELECT FIRST 1 GRAPHVALUES, MARKS, POINTS, THREED, COLOR, SERIES, SUBJECT" +
                                 OfWindow + " ORDER BY SRNO DESC",
                             valuesOf(window));
    if (row.Eof())
        return std::nullopt;
    GraphNote note{.title = row.FieldAsString(6).trimmed(),
                   .comparison = comparisonFrom(row.FieldAsString(0)),
                   .marks = isYes(row.FieldAsString(1)),
                   .points = isYes(row.FieldAsString(2)),
                   .isSolid = isYes(row.FieldAsString(3))};
    note.colour = colourFromText(row.FieldAsString(4)).value_or(note.colour);
    for (const auto& [kind, name] : Kinds) {
        if (row.FieldAsString(5).trimmed().compare(name, Qt::CaseInsensitive) == 0)
            note.kind = kind;
    }
    return note;
}
