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

const char* const Year = "\"YEAR\"";
const char* const Date = "\"DATE\"";

const TextKind Kinds[] = {
    {"DIRECTOR'S REPORT", "DIRECTOR", Year, "", "Director's Report for the year ", "DIRECTORREP", false},
    {"MANAGEMENT DISCUSSION", "CMDA", Year, "", "Management Discussion for the year ", "CMDA", false},
    {"AUDITOR'S REPORT", "AUDREP", Year, "", "Auditor's Report for the year ", "MEMO", false},
    {"CHAIRMAN'S SPEECH", "CHAIRMAN", Year, "", "Chariman's Speech for the year ", "CHAIRREPORT", false},
    {"CORPORATE GOVERNANCE", "COGREP", Year, "", "Corporate Governance for the year ", "COGREP", false},
    {"NOTES TO ACCOUNTS", "NOTES", Year, "", "Notes to Accounts for the year ", "MEMO", false},
    {"AGM REPORT", "AGM", "SNO", Date, "INTRODUCTION", "TEXT", true},
    {"ANALYST MEET", "ANALYSTMEET", "SNO", Date, "INTRODUCTION", "TEXT", true},
    {"QUARTERLY ANALYSIS", "ANALYSIS", "SNO", Date, "INTRODUCTION", "TEXT", true},
    {"FACE TO FACE", "FACETOFACE", "SNO", Date, "INTRODUCTION", "TEXT", true},
    {"EQUITY RESEARCH", "RESEARCH", "SNO", Date, "INTRODUCTION", "TEXT", true},
    {"HOT TOPICS", "HOTTOP", "SNO", Date, "SUBCAPTION", "TEXT", true},
    {"CORPORATE NEWS", "CORPNEWS", "SNO", Date, "INTRODUCTION", "TEXT", true},
    {"RESEARCH REPORT", "RESEARCH", "SNO", Date, "INTRODUCTION", "TEXT", true},
    {"SECTOR TRENDS", "SECTOR", "SNO", Date, "INTRODUCTION", "TEXT", true},
    {"SECTOR REPORT", "SECTOR", "SNO", Date, "INTRODUCTION", "TEXT", true},
    {"QUICK REVIEW(QUARTERLY)", "CMTRY1", "YRC", "YRC", "TEXTLINE1", "COMMENTARY", true},
};

// The day of an article, the period of a review.
QString dateText(const FieldReader& text, int column, const QString& pattern)
{
    const FieldCategory type = text.FieldType(column);
    const QDate day = type == ftDate || type == ftTimeStamp ? text.FieldAsDate(column) : QDate();
    return day.isValid() ? formatDate(day, pattern) : text.FieldAsString(column);
}

// Columns of the caption and of the time.
QString headingOf(const TextKind& kind)
{
    return kind.isYearly() ? QString("%1, %1").arg(kind.key) : QString("%1, %2").arg(kind.caption, kind.date);
}

GridDocument captionsOf(const TextKind& kind, TRecordSet texts)
{
    GridDocument captions(kind.isYearly() ? 1 : 2, 0);
    if (!kind.isYearly()) {
        captions.setFixedRows(1);
        captions.setRowFormat(captions.appendRow({" Date", " Caption"}), {.bold = true});
    }
    for (; !texts.Eof(); texts.MoveNext()) {
        const QString key = texts.FieldAsString(0);
        const QString caption = texts.FieldIsNull(1) ? QStringLiteral(" - ") : texts.FieldAsString(1);
        const int row =
            captions.appendRow(kind.isYearly() ? QStringList(kind.caption + key)
                                               : QStringList{dateText(texts, 2, "dd/MM/yyyy"), caption});
        captions.setRowData(row, {.key = key});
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
            g_Connection->select(QString("SELECT %1, %2 FROM %3 WHERE %4 = :KEY AND (%5)")
                                     .arg(kind.text, headingOf(kind), kind.table, kind.key, condition),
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
    const TRecordSet texts =
        g_Connection->select(QString("SELECT %1 %2, %3 FROM %4 WHERE %5 ORDER BY 3 %6")
                                 .arg(first, kind.key, headingOf(kind), kind.table, asked.condition,
                                      asked.newestFirst ? "DESC" : "ASC"),
                             asked.values);
    if (texts.Eof())
        return ScreenResult::noData();
    auto* window = desk.windowFor<TfrmReports>(request);
    getIndHouse(*window);
    window->texts->showList(
        captionsOf(kind, texts), kind.isYearly() ? 0 : 1,
        [&kind, asked](const QString& key) { return readText(kind, asked.condition, asked.values, key); });
    return ScreenResult::window(window);
}
