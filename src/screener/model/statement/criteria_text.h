#pragma once

#include "screener/model/screener_definition.h"

#include <functional>

// The criteria of all columns as one text, which people join anew by And, Or, Not and brackets:
//
//     ( [TAG].[Net Sales] > 100 OR [TAG].[Net Sales] < 5 )
//     And ( [TMASTER].[Industry] LIKE 'Steel%' )
QString criteriaTextOf(const ScreenerDefinition& screen);
inline const QString NoCriteria = "There is No Criteria";

// What such a text calls each column: "[TAG].[Net Sales]". Of two kinds of events with the same field, the
// second has a name of its own: "[TSEBINEW].[Bonus - Ex Date]". Empty: it has no criteria there.
QStringList criteriaKeys(const QList<ScreenerColumn>& columns);

// Where a text names columns.
struct ColumnInText
{
    qsizetype from = 0;
    qsizetype length = 0;
    int column = 0;
};
// In older texts equal fields have one name: what stands together in brackets belongs to one of them, in the
// order of the columns.
QList<ColumnInText> columnsIn(const QString& text, const QList<ScreenerColumn>& columns);
// Whether a criterion compares its column with another one by that name: "> [TAG].[Net Profit]".
bool hasCriteriaWithColumns(const ScreenerDefinition& screen);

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

// The columns with the criteria that the text has for them. What it doesn't mention stays as it is.
QList<ScreenerColumn> withCriteriaOf(const MarkedText& text, const QList<ScreenerColumn>& columns);
