#pragma once

#include <QString>

#include <functional>

struct ScreenerColumn;

// The criteria of a column as a condition on its expression, which must not fail for a divisor of 0: "TAG.STO
// > 100 OR TAG.STO = 5"; empty: it has none. A formula that a criterion names ("> formula-Average sales") is
// asked for by its definition. It is compared with the figure as stored, since neither is converted then.
QString BuildColumnCriteria(const ScreenerColumn& column, const QString& expression, const QString& stored,
                            const std::function<QString(const QString& definition)>& formula);

// One criterion: an operator, none for "=", with a number, a word, a pattern or a date; or BETWEEN. Words and
// dates need no quotes, and dates are written day first. Type as in ScreenerColumn.
QString criterionText(const QString& expression, const QString& criterion, const QString& type);
