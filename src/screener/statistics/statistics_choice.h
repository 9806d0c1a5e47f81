#pragma once

#include <QStringList>

#include <array>
#include <optional>

// In the order in which the window offers them.
enum class StatisticsGroup { Company, Industry, House };
enum class StatisticsFunction { Sum, Average, Max, Min, Count, None };
inline const QStringList StatisticsGroupNames = {"Company", "Industry", "House"};
inline const QStringList StatisticsFunctionNames = {"Sum", "Average", "Max", "Min", "Count", "None"};
QString nameOf(StatisticsGroup group);
QString nameOf(StatisticsFunction function);

// A column of the output.
struct StatisticsField
{
    enum class Kind { Number, Date, Text };

    QString text; // "[Net Sales]->Col4"
    int column = 0;
    Kind kind = Kind::Number;
    QString name = {}; // which it keeps while its column is moved

    bool allows(StatisticsFunction function) const;
};

// One statistic: a column of the page.
struct StatisticsRow
{
    StatisticsGroup group = StatisticsGroup::Company;
    int field = 0;
    StatisticsFunction ticked = StatisticsFunction::Sum;   // that brought the row
    StatisticsFunction function = StatisticsFunction::Sum; // which the user may change here
    QString criterion = {};
};

// "> 100": which statistics are shown. Without an operator a text filters nothing.
struct StatisticsCriterion
{
    QString comparison; // empty: none
    std::optional<double> number;

    bool isFaulty() const { return !comparison.isEmpty() && !number; }
    bool holds(std::optional<double> figure) const;
};
StatisticsCriterion ParseCriterion(const QString& text);

// What somebody wants to know about an output. The rows follow from what is ticked: each group, field and
// function once. What was typed into a row stays when others come or go.
struct StatisticsChoice
{
    enum List { Groups, Fields, Functions };
    enum class Periods { None, Weeks, Months };

    QList<StatisticsField> fields;
    std::array<QList<bool>, 3> ticks; // by List
    QList<StatisticsRow> rows;
    Periods periods = Periods::None;
    bool oldestFirst = false; // periods, and companies by name

    void setFields(const QList<StatisticsField>& fields); // nothing is ticked then
    void followTicks();
    QStringList groupsWithoutNone() const; // that are ticked, as None is, which is for companies alone

    void restore(const StatisticsChoice& before); // of the same sheet, whose columns may have moved since

    QList<StatisticsRow> rowsOf(StatisticsGroup group) const;
    StatisticsCriterion criterionOf(const StatisticsRow& row) const; // dates and texts have none

private:
    void addRow(StatisticsGroup group, int field, StatisticsFunction function,
                const QList<StatisticsRow>& before);
};
