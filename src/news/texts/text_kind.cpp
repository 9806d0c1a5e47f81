#include "news/texts/text_kind.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/grid/grid_document.h"
#include "platform/page/markup.h"
#include "platform/text/date_format.h"
#include "reports/desk.h"
#include "reports/industry_house.h"
#include "reports/windows/frm_reports.h"
#include "reports/windows/list_with_page.h"

namespace {

// clang-format off
const TextKind Kinds[] = {
    // A report of each year
    {"DIRECTOR'S REPORT", "DIRECTOR", "\"YEAR\"", "", "'Director''s Report for the year ' || \"YEAR\"", "DIRECTORREP", false},
    {"MANAGEMENT DISCUSSION", "CMDA", "\"YEAR\"", "", "'Management Discussion for the year ' || \"YEAR\"", "CMDA", false},
    {"AUDITOR'S REPORT", "AUDREP", "\"YEAR\"", "", "'Auditor''s Report for the year ' || \"YEAR\"", "MEMO", false},
    {"CHAIRMAN'S SPEECH", "CHAIRMAN", "\"YEAR\"", "", "'Chariman''s Speech for the year ' || \"YEAR\"", "CHAIRREPORT", false},
    {"CORPORATE GOVERNANCE", "COGREP", "\"YEAR\"", "", "'Corporate Governance for the year ' || \"YEAR\"", "COGREP", false},
    {"NOTES TO ACCOUNTS", "NOTES", "\"YEAR\"", "", "'Notes to Accounts for the year ' || \"YEAR\"", "MEMO", false},
    // Articles
    {"AGM REPORT", "AGM", "SNO", "\"DATE\"", "INTRODUCTION", "TEXT", true},
    {"ANALYST MEET", "ANALYSTMEET", "SNO", "\"DATE\"", "INTRODUCTION", "TEXT", true},
    {"QUARTERLY ANALYSIS", "ANALYSIS", "SNO", "\"DATE\"", "INTRODUCTION", "TEXT", true},
    {"FACE TO FACE", "FACETOFACE", "SNO", "\"DATE\"", "INTRODUCTION", "TEXT", true},
    {"EQUITY RESEARCH", "RESEARCH", "SNO", "\"DATE\"", "INTRODUCTION", "TEXT", true},
    {"HOT TOPICS", "HOTTOP", "SNO", "\"DATE\"", "SUBCAPTION", "TEXT", true},
    {"CORPORATE NEWS", "CORPNEWS", "SNO", "\"DATE\"", "INTRODUCTION", "TEXT", true},
    {"RESEARCH REPORT", "RESEARCH", "SNO", "\"DATE\"", "INTRODUCTION", "TEXT", true},
    {"SECTOR TRENDS", "SECTOR", "SNO", "\"DATE\"", "INTRODUCTION", "TEXT", true},
    {"SECTOR REPORT", "SECTOR", "SNO", "\"DATE\"", "INTRODUCTION", "TEXT", true},
    {"QUICK REVIEW(QUARTERLY)", "CMTRY1", "YRC", "YRC", "TEXTLINE1", "COMMENTARY", true},
};
// clang-format on

// The day of an article, the period of a review.
QString dateText(const FieldReader& text, int column, const QString& pattern)
{
    const QDate day = text.FieldType(column) == ftTimeStamp ? text.FieldAsDate(column) : QDate();
    return day.isValid() ? formatDate(day, pattern) : text.FieldAsString(column);
}

GridDocument captionsOf(const TextKind& kind, TRecordSet texts)
{
    const bool hasDates = *kind.date;
    GridDocument captions(hasDates ? 2 : 1, 0);
    if (hasDates) {
        captions.setFixedRows(1);
        captions.setRowFormat(captions.appendRow({" Date", " Caption"}), {.bold = true});
    }
    for (; !texts.Eof(); texts.MoveNext()) {
        const QString caption = texts.FieldAsString(1);
        const int row = hasDates
                            ? captions.appendRow({dateText(texts, 2, "dd/MM/yyyy"),
                                                  texts.FieldIsNull(1) ? QStringLiteral(" - ") : caption})
                            : captions.appendRow({caption});
        captions.setRowData(row, {.key = texts.FieldAsString(0)});
    }
    return captions;
}

QString pageOf(const TextKind& kind, const FieldReader& text)
{
    const QString stored = asMarkup(text.FieldAsString(0));
    if (!kind.isHtml)
        return "<font name=verdana size=3><pre style=\"white-space: pre-wrap\">" + stored + "</pre></font>";
    return "<link rel=\"stylesheet\" type=\"text/css\" href=\"style.css\">" +
           dateText(text, 2, "dddd, MMMM dd,yyyy") + "<br><br><b>" + asMarkup(text.FieldAsString(1)) +
           "</b><br><br>" + stored;
}

std::optional<QString> readText(const TextKind& kind, const QString& condition, SqlValues values,
                                const QString& key)
{
    values.add("KEY", key);
    try {
        const TRecordSet text =
            g_Connection->select(QString("SELECT %1, %2, %3 FROM %4 WHERE %5 = :KEY AND (%6)")
                                     .arg(kind.text, kind.caption, *kind.date ? kind.date : kind.key,
                                          kind.table, kind.key, condition),
                                 values);
        return text.Eof() ? std::nullopt : std::optional(pageOf(kind, text));
    } catch (const DatabaseError&) {
        throw std::runtime_error(std::string("Data reading error from table") + kind.table);
    }
}

} // namespace

const TextKind* textKind(const QString& node)
{
    for (const TextKind& kind : Kinds) {
        if (node.compare(QLatin1String(kind.node), Qt::CaseInsensitive) == 0)
            return &kind;
    }
    return nullptr;
}

ScreenResult openTexts(const TextKind& kind, const TextsAsked& asked, const ScreenRequest& request,
                       Desk& desk)
{
    const QString first = asked.count > 0 ? "FIRST " + QString::number(asked.count) : QString();
    const QString time = *kind.date ? kind.date : kind.key;
    const TRecordSet texts =
        g_Connection->select(QString("SELECT %1 %2, %3, %4 FROM %5 WHERE %6 ORDER BY 3 %7")
                                 .arg(first, kind.key, kind.caption, time, kind.table, asked.condition,
                                      asked.newestFirst ? "DESC" : "ASC"),
                             asked.values);
    if (texts.Eof())
        return ScreenResult::noData();
    auto* window = desk.windowFor<TfrmReports>(request);
    getIndHouse(*window);
    window->texts->showList(captionsOf(kind, texts), *kind.date ? 1 : 0, [&kind, asked](const QString& key) {
        return readText(kind, asked.condition, asked.values, key);
    });
    return ScreenResult::window(window);
}
