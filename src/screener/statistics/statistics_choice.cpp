#include "screener/statistics/statistics_choice.h"

#include "screener/model/statement/screener_expressions.h"

QString nameOf(StatisticsGroup group)
{
    return StatisticsGroupNames[int(group)];
}

QString nameOf(StatisticsFunction function)
{
    return StatisticsFunctionNames[int(function)];
}

bool StatisticsField::allows(StatisticsFunction function) const
{
    using enum StatisticsFunction;
    return kind == Kind::Number || function == Count ||
           (kind == Kind::Date && (function == Max || function == Min));
}

void StatisticsChoice::setFields(const QList<StatisticsField>& all)
{
    fields = all;
    ticks = {QList<bool>(StatisticsGroupNames.size()), QList<bool>(all.size()),
             QList<bool>(StatisticsFunctionNames.size())};
    rows.clear();
}

void StatisticsChoice::followTicks()
{
    using enum StatisticsGroup;
    const QList<StatisticsRow> before = std::exchange(rows, {});
    for (const StatisticsGroup group : {Company, House, Industry}) {
        for (int field = 0; field < fields.size(); ++field) {
            for (int function = 0; function < StatisticsFunctionNames.size(); ++function) {
                if (ticks[Groups].value(int(group)) && ticks[Fields][field] && ticks[Functions][function])
                    addRow(group, field, StatisticsFunction(function), before);
            }
        }
    }
}

void StatisticsChoice::addRow(StatisticsGroup group, int field, StatisticsFunction function,
                              const QList<StatisticsRow>& before)
{
    if (function == StatisticsFunction::None && group != StatisticsGroup::Company)
        return;
    for (const StatisticsRow& row : before) {
        if (row.group != group || row.field != field)
            continue;
        if (row.ticked == function) {
            rows << row;
            return;
        }
        if (row.function == function && ticks[Functions][int(row.ticked)])
            return; // the user has made another row this one
    }
    rows << StatisticsRow{group, field, function, function,
                          rows.isEmpty() ? QString() : rows.last().criterion};
}

QStringList StatisticsChoice::groupsWithoutNone() const
{
    QStringList groups;
    for (const StatisticsGroup group : {StatisticsGroup::Industry, StatisticsGroup::House}) {
        if (ticks[Groups].value(int(group)) && ticks[Functions].value(int(StatisticsFunction::None)))
            groups << nameOf(group);
    }
    return groups;
}

void StatisticsChoice::restore(const StatisticsChoice& before)
{
    if (before.fields.isEmpty())
        return;
    ticks[Groups] = before.ticks[Groups];
    ticks[Functions] = before.ticks[Functions];
    for (int field = 0; field < fields.size(); ++field) {
        const auto same = std::ranges::find(before.fields, fields[field].name, &StatisticsField::name);
        if (same == before.fields.end())
            continue;
        const int place = int(same - before.fields.begin());
        ticks[Fields][field] = before.ticks[Fields][place];
        for (StatisticsRow row : before.rows) {
            if (std::exchange(row.field, field) == place)
                rows << row;
        }
    }
    followTicks();
}

QList<StatisticsRow> StatisticsChoice::rowsOf(StatisticsGroup group) const
{
    QList<StatisticsRow> own = rows;
    own.removeIf([group](const StatisticsRow& row) { return row.group != group; });
    return own;
}

StatisticsCriterion StatisticsChoice::criterionOf(const StatisticsRow& row) const
{
    const bool isNumber = fields[row.field].kind == StatisticsField::Kind::Number;
    return isNumber || row.function == StatisticsFunction::Count ? ParseCriterion(row.criterion)
                                                                 : StatisticsCriterion();
}

StatisticsCriterion ParseCriterion(const QString& text)
{
    StatisticsCriterion criterion;
    for (const char* comparison : {">", "<", "=", ">=", "<="}) {
        if (text.contains(comparison))
            criterion.comparison = comparison;
    }
    const QString number = QString(text).remove(criterion.comparison).trimmed();
    if (!criterion.comparison.isEmpty() && IsNumeric(number))
        criterion.number = number.toDouble();
    return criterion;
}

bool StatisticsCriterion::holds(std::optional<double> figure) const
{
    if (comparison.isEmpty())
        return true;
    if (!figure)
        return false;
    return comparison == ">"    ? *figure > *number
           : comparison == "<"  ? *figure < *number
           : comparison == "="  ? *figure == *number
           : comparison == ">=" ? *figure >= *number
                                : *figure <= *number;
}
