#include "reports/statement/statement_views.h"

#include "core/figures/books.h"
#include "core/figures/per_share.h"

#include <cmath>

namespace {

double sign(double value)
{
    return std::signbit(value) ? -1 : 1;
}

// What counts beside another period.
Number compared(const FigureFunction& figure, const LayoutRow& row, const StatementColumn& column)
{
    const Figure shown = figure(row, column);
    return PeriodFigure::ofColumn(row.field, Number(shown.value).withGaps(shown.gaps),
                                  column.period.shareFactor)
        .compared;
}

// An index of a figure and its base, both other than 0.
using Index = std::function<Figure(double value, double base, const StatementColumn& column)>;

FigureFunction indexView(FigureFunction figure, const StatementColumn& base, const IndexRules& rules,
                         Index index)
{
    return [=, figure = std::move(figure), index = std::move(index)](const LayoutRow& row,
                                                                     const StatementColumn& column) {
        const Number value = compared(figure, row, column);
        if (value.isZero())
            return rules.noFigure;
        const Number baseValue = compared(figure, row, base);
        if (baseValue.isZero())
            return rules.noBase;
        return increase(value, baseValue) ? index(value.value(), baseValue.value(), column) : rules.noFigure;
    };
}

} // namespace

QList<StatementColumn> yearColumns(const Books& books, int count, bool newestFirst)
{
    QList<StatementColumn> columns;
    for (const BookPeriod& year : books.periods().mid(0, count))
        columns << StatementColumn{.heading = QString::number(year.period), .period = year};
    if (!newestFirst)
        std::reverse(columns.begin(), columns.end());
    return columns;
}

FigureFunction figuresOf(const std::shared_ptr<Books>& books)
{
    return [books](const LayoutRow& row, const StatementColumn& column) {
        return books->figure(row, column.period);
    };
}

FigureFunction figuresOf(const QList<std::shared_ptr<Books>>& books)
{
    return [books](const LayoutRow& row, const StatementColumn& column) -> Figure {
        for (const std::shared_ptr<Books>& some : books) {
            if (some->tables().figures == column.period.table)
                return some->figure(row, column.period);
        }
        return "";
    };
}

FigureFunction strictFiguresOf(const std::shared_ptr<Books>& books)
{
    return [books](const LayoutRow& row, const StatementColumn& column) -> Figure {
        return books->strictFigure(row, column.period);
    };
}

FigureFunction annualised(FigureFunction figure)
{
    return [figure = std::move(figure)](const LayoutRow& row, const StatementColumn& column) -> Figure {
        Figure reported = figure(row, column);
        if (!reported.value || isLevel(row.field))
            return reported;
        if (column.period.months <= 0)
            return "N.A";
        *reported.value *= 12.0 / column.period.months;
        return reported;
    };
}

FigureFunction commonSize(FigureFunction figure, const LayoutRow& base, const Figure& noBase)
{
    return [=, figure = std::move(figure)](const LayoutRow& row, const StatementColumn& column) -> Figure {
        const Figure part = figure(row, column);
        if (!part.value)
            return part;
        const Number percent = Number(part.value) / figure(base, column).value * 100;
        return percent ? Figure(percent.value(), "0.00") : noBase;
    };
}

FigureFunction growthIndex(FigureFunction figure, const StatementColumn& base, const IndexRules& rules)
{
    return indexView(std::move(figure), base, rules,
                     [rules](double value, double base, const StatementColumn&) -> Figure {
                         if (rules.needsSameSign && value / base < 0)
                             return "UD";
                         return {value / base * 100 * sign(base), "0.00"};
                     });
}

FigureFunction compoundIndex(FigureFunction figure, const StatementColumn& base, const IndexRules& rules)
{
    const int basePeriod = base.period.period;
    return indexView(std::move(figure), base, rules,
                     [=](double value, double base, const StatementColumn& column) -> Figure {
                         if (value / base < 0)
                             return "UD";
                         const int period = column.period.period;
                         const double years = rules.years ? rules.years(period, basePeriod)
                                                          : std::abs(period / 100 - basePeriod / 100);
                         const double growth = years == 0 ? 1 : std::pow(value / base, 1 / years);
                         return {growth * 100 * (rules.compoundKeepsSign ? sign(base) : 1), "0.00"};
                     });
}

FigureFunction timeSeriesIndex(FigureFunction figure, const StatementColumn& base, bool isCompound)
{
    const auto readsZero = [](double value) { return std::abs(value) < 0.005; };
    const FigureFunction shown = [=, figure = std::move(figure)](const LayoutRow& row,
                                                                 const StatementColumn& column) -> Figure {
        const Figure found = figure(row, column);
        return found.value && readsZero(*found.value) ? "0.00" : found;
    };
    const int basePeriod = base.period.period;
    return indexView(shown, base, {},
                     [=](double value, double base, const StatementColumn& column) -> Figure {
                         const double power = isCompound ? PeriodFactor(column.period.period, basePeriod) : 1;
                         const double growth = power == 0 ? 1 : std::pow(value / base, power);
                         const double index = growth * 100 * sign(base);
                         return std::isfinite(index) && !readsZero(index) ? Figure(index, "0.00") : "UD";
                     });
}

ColumnBefore yearBeforeIn(const std::shared_ptr<Books>& books)
{
    return [books](const StatementColumn& column) -> std::optional<StatementColumn> {
        const std::optional<BookPeriod> before = books->yearBefore(column.period);
        if (!before)
            return std::nullopt;
        StatementColumn older = column;
        older.period = *before;
        return older;
    };
}

FigureFunction changeInMoney(FigureFunction figure, ColumnBefore before, const MoneyView& money)
{
    return [=, figure = std::move(figure),
            before = std::move(before)](const LayoutRow& row, const StatementColumn& column) -> Figure {
        const std::optional<StatementColumn> older = before(column);
        if (!older)
            return "NA";
        const Number value = compared(figure, row, column), old = compared(figure, row, *older);
        if (!increase(value, old))
            return "-";
        const MoneyKind kind = moneyKind(row.currOpt, row.caption);
        const std::optional<double> now = money.shown(value.value(), kind, column.period.period);
        const std::optional<double> then = money.shown(old.value(), kind, older->period.period);
        return now && then ? Figure(*now - *then) : Figure("NA");
    };
}

FigureFunction changeInPercent(FigureFunction figure, ColumnBefore before)
{
    return [figure = std::move(figure), before = std::move(before)](const LayoutRow& row,
                                                                    const StatementColumn& column) -> Figure {
        const std::optional<StatementColumn> older = before(column);
        if (!older)
            return "NA";
        const Number value = compared(figure, row, column), old = compared(figure, row, *older);
        const Number change = value.isZero() ? Number() : growth(value, old);
        return change ? Figure(change.value(), "0.00") : "UD";
    };
}
