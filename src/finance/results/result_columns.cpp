#include "finance/results/result_columns.h"

QString resultHeading(const BookPeriod& period)
{
    const QString caption = period.isQuarter() ? PeriodCaption(period.number, "QUARTERLY")
                            : period.number == BookPeriod::NineMonths ? "9 months"
                                                                      : PeriodCaption(period.number, {});
    const QString text = (caption + " " + QString::number(period.period)).trimmed();
    // Years of another length are rare, and nobody would guess them from the figures.
    const bool isUsual = period.isQuarter() || period.number != BookPeriod::FullYear || period.months == 12;
    return isUsual ? text : text + " (" + QString::number(period.months) + ")";
}

QList<BookPeriod> ofLatestYears(const QList<BookPeriod>& periods, int count)
{
    QList<BookPeriod> latest;
    QSet<int> years;
    for (const BookPeriod& period : periods) {
        years.insert(period.period / 100);
        if (years.size() > count)
            break;
        latest << period;
    }
    return latest;
}

QList<ResultComparison> withYearBefore(const Books& books, const QList<BookPeriod>& periods)
{
    QList<ResultComparison> comparisons;
    for (const BookPeriod& latest : periods) {
        const bool isShown =
            std::any_of(comparisons.cbegin(), comparisons.cend(),
                        [&latest](const ResultComparison& other) { return other.before == latest; });
        if (!isShown)
            comparisons << ResultComparison{latest, books.yearBefore(latest)};
    }
    return comparisons;
}

QList<ResultComparison> withOneBefore(const QList<BookPeriod>& periods, int count)
{
    if (periods.size() == 1)
        return {{periods.first(), std::nullopt}};
    QList<ResultComparison> comparisons;
    for (int i = 0; i < count && i + 1 < periods.size(); ++i)
        comparisons << ResultComparison{periods.at(i), periods.at(i + 1)};
    return comparisons;
}

QList<StatementColumn> resultColumns(const ResultComparison& comparison, const QString& changeHeading,
                                     bool newestFirst, bool hasNotes)
{
    const auto column = [hasNotes](const BookPeriod& period) {
        return StatementColumn{.heading = resultHeading(period), .period = period, .hasNotes = hasNotes};
    };
    const StatementColumn latest = column(comparison.latest);
    if (!comparison.before)
        return {latest};
    const StatementColumn before = column(*comparison.before);
    const StatementColumn change = changeColumn(changeHeading, latest, before);
    return newestFirst ? QList{latest, before, change} : QList{before, latest, change};
}
