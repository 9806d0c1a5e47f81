#include "export/save/workbook/cell_value.h"

#include "platform/grid/grid_document.h"
#include "platform/text/date_format.h"
#include "platform/text/format_number.h"

#include <QRegularExpression>

namespace {

// A pattern as formatNumber takes it: signs, the number, signs.
struct Pattern
{
    QStringView before, number, after;

    explicit Pattern(QStringView text)
    {
        const auto isSign = [](QChar c) { return !QStringView(u"0#,.").contains(c); };
        const auto first = std::find_if_not(text.begin(), text.end(), isSign);
        const auto last = std::find_if(first, text.end(), isSign);
        before = {text.begin(), first};
        number = {first, last};
        after = {last, text.end()};
    }
};

// A spreadsheet would multiply by 100 where it reads "%", and take letters for parts of dates.
QString quoted(QStringView signs)
{
    return signs.isEmpty() ? QString() : '"' + signs.toString().remove('"') + '"';
}

// The number that a text shows after a pattern, with as many decimals in its format as are shown.
CellValue figure(const QString& shown, const Pattern& pattern)
{
    if (!shown.startsWith(pattern.before) || !shown.endsWith(pattern.after))
        return {shown};
    const QStringView text = QStringView(shown).sliced(pattern.before.size()).chopped(pattern.after.size());
    const std::optional<double> value = cellNumber(text);
    if (!value)
        return {shown};
    const qsizetype point = text.indexOf(u'.');
    const qsizetype decimals = point < 0 ? 0 : text.size() - point - 1;
    QString format = pattern.number.toString().section('.', 0, 0);
    if (format.isEmpty())
        format = pattern.number.isEmpty() || decimals == 0 ? "0" : "#";
    if (decimals > 0)
        format += '.' + QString(decimals, '0');
    return {*value, quoted(pattern.before) + format + quoted(pattern.after)};
}

CellValue dateIn(const QString& text)
{
    struct Way
    {
        QRegularExpression look;
        QString pattern, format;
    };
    static const Way ways[] = {
        {QRegularExpression("^\\d\\d/\\d\\d/\\d{4}$"), "dd/MM/yyyy", "dd/mm/yyyy"},
        {QRegularExpression("^\\d\\d?-\\d\\d?-\\d{4}$"), "d-M-yyyy", "d-m-yyyy"},
        {QRegularExpression("^\\d\\d-[A-Z][a-z]{2}-\\d{4}$"), "dd-MMM-yyyy", "dd-mmm-yyyy"},
    };
    constexpr int firstYear = 1900; // of a spreadsheet
    for (const Way& way : ways) {
        if (!way.look.match(text).hasMatch())
            continue;
        if (const auto day = parseDate(text, way.pattern); day && day->year() >= firstYear)
            return {*day, way.format};
    }
    return {};
}

} // namespace

CellValue cellValue(const GridDocument& grid, int col, int row)
{
    const QString text = grid.text(col, row);
    if (text.isEmpty())
        return {};
    if (const std::optional<QString> pattern = grid.numberPattern(col, row))
        return figure(text, Pattern(*pattern));

    const QString plain = text.trimmed();
    if (const CellValue date = dateIn(plain); date.value.index() > 0)
        return date;
    static const QRegularExpression number(
        "^-?(0|[1-9]\\d{0,14}|[1-9]\\d{0,2}(,\\d{2,3})*,\\d{3})(\\.\\d+)?(%?)$");
    const bool isLoss = plain.startsWith("(") && plain.endsWith(")") && !plain.contains('-');
    const QString digits = isLoss ? plain.sliced(1).chopped(1) : plain;
    if (const auto match = number.match(digits); match.hasMatch()) {
        CellValue cell =
            figure(digits, Pattern(QString(plain.contains(',') ? "#,##0" : "0") + match.captured(4)));
        if (const auto* value = std::get_if<double>(&cell.value); value && isLoss)
            cell = {-*value, QString("%1;(%1)").arg(cell.format)};
        return cell;
    }
    return {QString(text).remove('\r')}; // a spreadsheet would show it
}
