#include "screener/model/statement/criteria_text.h"

#include "screener/model/screener_rows.h"
#include "screener/model/statement/screener_criteria.h"

#include <QRegularExpression>

namespace {

const QString RedStart = "<red>";
const QString RedEnd = "</red>";

// A criterion ends at the next joiner or at the bracket around it. The AND of a BETWEEN is no joiner; nor is
// an OR that somebody has put there by changing all of them.
qsizetype criterionEnd(const QString& text, qsizetype from)
{
    static const QRegularExpression part(R"('[^']*'|#[^#]*#|\bBETWEEN\b|\b(?:AND|OR)\b|[()])",
                                         QRegularExpression::CaseInsensitiveOption);
    int depth = 0;
    bool isBetween = false;
    for (auto parts = part.globalMatch(text, from); parts.hasNext();) {
        const QRegularExpressionMatch found = parts.next();
        const QString word = found.captured().toUpper();
        if (word == "(") {
            ++depth;
        } else if (word == ")") {
            if (depth-- == 0)
                return found.capturedStart();
        } else if (word == "BETWEEN") {
            isBetween = true;
        } else if ((word == "AND" || word == "OR") && !std::exchange(isBetween, false) && depth == 0) {
            return found.capturedStart();
        }
    }
    return text.size();
}

QString withWholeBetween(const QString& criterion)
{
    static const QRegularExpression between(R"(^(BETWEEN\s+.*?)\s+OR\s+)",
                                            QRegularExpression::CaseInsensitiveOption);
    return QString(criterion).replace(between, "\\1 AND ");
}

} // namespace

QString criteriaKey(const ScreenerColumn& column)
{
    const QString alias = column.isFormula() ? column.header.trimmed().toUpper() : column.sqlAlias.trimmed();
    return "[" + alias + "]." + column.caption.trimmed();
}

QString criteriaTextOf(const ScreenerDefinition& screen)
{
    QStringList groups;
    for (const ScreenerColumn& column : screen.columns) {
        if (column.kind() == ScreenerColumn::Kind::StockReturn || column.isRisk())
            continue;
        QStringList criteria;
        for (const QString& criterion : column.usedCriteria())
            criteria << (criterion.contains("formula-", Qt::CaseInsensitive)
                             ? criteriaKey(column) + " " + criterion
                             : criterionText(criteriaKey(column), criterion, column.type));
        if (!criteria.isEmpty())
            groups << "( " + criteria.join(" Or ") + " )";
    }
    return groups.isEmpty() ? NoCriteria : groups.join("\nAnd ");
}

MarkedText::MarkedText(const QString& stored)
{
    qsizetype from = 0;
    while (from < stored.size()) {
        const qsizetype start = stored.indexOf(RedStart, from, Qt::CaseInsensitive);
        const qsizetype end = start < 0 ? -1 : stored.indexOf(RedEnd, start, Qt::CaseInsensitive);
        if (end < 0)
            break;
        add(stored.mid(from, start - from), false);
        add(stored.mid(start + RedStart.size(), end - start - RedStart.size()), true);
        from = end + RedEnd.size();
    }
    add(stored.mid(from), false);
}

void MarkedText::add(const QString& text, bool isChanged)
{
    m_text += text;
    m_changed += QString(text.size(), isChanged ? 'x' : ' ');
}

void MarkedText::replace(qsizetype from, qsizetype length, const QString& after)
{
    if (m_text.mid(from, length) == after)
        return;
    const QChar mark = m_changed.mid(from, length).contains('x') ? 'x' : ' ';
    m_text.replace(from, length, after);
    m_changed.replace(from, length, QString(after.size(), mark));
}

QString MarkedText::stored() const
{
    QString text;
    for (qsizetype i = 0; i < m_text.size(); ++i)
        text += isChanged(i) ? RedStart + m_text[i] + RedEnd : QString(m_text[i]);
    return text;
}

void changeCriteria(MarkedText& text, const QList<ScreenerColumn>& columns,
                    const std::function<QString(const ScreenerColumn&, const QString&)>& change)
{
    qsizetype from = 0;
    while (true) {
        const ScreenerColumn* next = nullptr;
        qsizetype start = text.text().size();
        for (const ScreenerColumn& column : columns) {
            const qsizetype found = text.text().indexOf(criteriaKey(column), from, Qt::CaseInsensitive);
            if (found >= 0 && found < start) {
                start = found;
                next = &column;
            }
        }
        if (!next)
            return;
        start += criteriaKey(*next).size();
        const QString whole = text.text().mid(start, criterionEnd(text.text(), start) - start);
        const QString criterion = whole.trimmed();
        const qsizetype at = start + whole.indexOf(criterion);
        const QString after = criterion.isEmpty() ? criterion : change(*next, criterion);
        text.replace(at, criterion.size(), after);
        from = at + after.size();
    }
}

QList<ScreenerColumn> withCriteriaOf(const MarkedText& text, const QList<ScreenerColumn>& columns)
{
    QHash<QString, QStringList> found;
    MarkedText read = text;
    changeCriteria(read, columns, [&](const ScreenerColumn& column, const QString& criterion) {
        found[criteriaKey(column)] << withWholeBetween(criterion);
        return criterion;
    });
    QList<ScreenerColumn> changed = columns;
    for (ScreenerColumn& column : changed) {
        if (const QStringList criteria = found.value(criteriaKey(column)); !criteria.isEmpty())
            column.criteria = criteria.mid(0, PreviewRow::LastCriterion - PreviewRow::FirstCriterion + 1);
    }
    return changed;
}
