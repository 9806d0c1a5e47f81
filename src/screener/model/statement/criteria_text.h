#pragma once

#include "screener/model/screener_definition.h"

#include <functional>

// The criteria of all columns as one text, which people join anew by And, Or, Not and brackets:
//
//     ( [TAG].[Net Sales] > 100 OR [TAG].[Net Sales] < 5 )
//     And ( [TMASTER].[Industry] LIKE 'Steel%' )
QString criteriaTextOf(const ScreenerDefinition& screen);
inline const QString NoCriteria = "There is No Criteria";

QString criteriaKey(const ScreenerColumn& column); // what such a text calls it: "[TAG].[Net Sales]"

// Such a text with the letters that somebody has changed, which stand in <red> marks when it is stored.
class MarkedText
{
public:
    MarkedText() = default;
    explicit MarkedText(const QString& stored);

    void add(const QString& text, bool isChanged);
    void replace(qsizetype from, qsizetype length, const QString& after);

    const QString& text() const { return m_text; }
    bool isChanged(qsizetype at) const { return m_changed[at] != u' '; }
    QString stored() const;

private:
    QString m_text;
    QString m_changed; // a blank for each letter that is as it was
};

// Every criterion of a text, as the function writes it for its column.
void changeCriteria(
    MarkedText& text, const QList<ScreenerColumn>& columns,
    const std::function<QString(const ScreenerColumn& column, const QString& criterion)>& change);

// The columns with the criteria that the text has for them. What it doesn't mention stays as it is.
QList<ScreenerColumn> withCriteriaOf(const MarkedText& text, const QList<ScreenerColumn>& columns);
