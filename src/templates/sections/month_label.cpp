#include "templates/sections/month_label.h"

#include <QHash>

QString monthLabel(const QString& text)
{
    static const QHash<QString, QString> months{{"03", "Mar"}, {"06", "Jun"}, {"09", "Sep"}, {"12", "Dec"}};
    const QString month = months.value(text.size() == 6 ? text.right(2) : QString());
    return month.isEmpty() ? text : month + text.left(4);
}
