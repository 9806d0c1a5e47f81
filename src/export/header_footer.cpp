#include "export/header_footer.h"

#include "core/session/session.h"
#include "platform/text/date_format.h"

#include <QRegularExpression>

namespace {

QStringList linesOf(const QString& text)
{
    static const QRegularExpression lineEnd("\r\n|\r|\n");
    return text.split(lineEnd);
}

// "House : " of a company that belongs to none.
bool isLabelOnly(const QString& line)
{
    return line.endsWith(':');
}

} // namespace

QStringList printHeader(const QString& own, const TCustomHeaderFooter& custom)
{
    QStringList lines;
    if (!custom.AllowHeader || custom.MergeHeader) {
        for (const QString& part : linesOf(QString(own).replace('|', '\n'))) {
            const QString line = part.simplified();
            if (!line.isEmpty() && !isLabelOnly(line))
                lines << line;
        }
    }
    const QString text = custom.HeaderText.trimmed();
    if (custom.AllowHeader && !text.isEmpty())
        lines << linesOf(text);
    return lines;
}

QStringList BuildPrintFooter(const TCustomHeaderFooter& custom, const QDateTime& time, int page, int pages)
{
    const bool hasText = custom.AllowFooter && !custom.FooterText.isEmpty();
    QStringList lines;
    if (hasText)
        lines = linesOf(custom.FooterText.trimmed());
    if (hasText && !custom.MergeFooter)
        return lines;
    QString standard = g_MsgCaption + "  -  " + formatDateTime(time, u"dd/MM/yyyy  hh:mm AP");
    if (pages > 0)
        standard += QString("    -   Page : %1 of %2").arg(page).arg(pages);
    return lines << standard;
}
