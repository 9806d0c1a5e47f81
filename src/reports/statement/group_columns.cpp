#include "reports/statement/group_columns.h"

namespace {

bool counts(const GroupEntry& entry, const std::optional<QSet<int>>& only)
{
    return !only || only->contains(entry.company);
}

GroupEntries filtered(GroupEntries entries, const std::optional<QSet<int>>& only)
{
    std::erase_if(entries, [&only](const GroupEntry& entry) { return !counts(entry, only); });
    return entries;
}

} // namespace

const GroupEntries& GroupColumns::behind(const StatementColumn& column) const
{
    static const GroupEntries none;
    const auto found = m_entries.constFind(column.key);
    return found == m_entries.cend() ? none : *found;
}

void GroupColumns::add(const StatementColumn& column, GroupEntries entries)
{
    m_columns << column;
    m_entries.insert(column.key, std::move(entries));
}

GroupColumns addedUp(const GroupBooks& books, bool newestFirst, const QString& latest,
                     const std::optional<QSet<int>>& only)
{
    GroupColumns columns;
    const auto add = [&columns](const QString& name, int period, GroupEntries entries) {
        const QString count = QString::number(entries.size());
        columns.add({.heading = count, .period = {.period = period}, .key = name, .caption = name},
                    std::move(entries));
    };
    if (!latest.isEmpty())
        add(latest, 0, filtered(books.latest(), only));
    QList<int> years = books.years();
    if (!newestFirst)
        std::reverse(years.begin(), years.end());
    for (const int year : std::as_const(years)) {
        constexpr int march = 3;
        add(QString::number(year), year < 10000 ? year * 100 + march : year,
            filtered(books.ofYear(year), only));
    }
    return columns;
}

GroupColumns sideBySide(GroupBooks& books, const CompanyYears& years, bool newestFirst,
                        const std::optional<QSet<int>>& only)
{
    GroupColumns columns;
    for (const GroupBooks::Company& company : books.companies()) {
        GroupEntries shown;
        for (const GroupEntry& entry : books.entriesOf(company.code)) {
            if (counts(entry, only) && (years.latest || (entry.year >= years.from && entry.year <= years.to)))
                shown.push_back(entry);
            if (years.latest)
                break;
        }
        if (!newestFirst)
            std::reverse(shown.begin(), shown.end());
        for (const GroupEntry& entry : shown) {
            const QString period = QString::number(entry.period);
            columns.add({.heading = period,
                         .period = {.period = entry.period, .months = entry.months},
                         .key = QString::number(company.code) + " " + period,
                         .caption = company.name,
                         .company = company.code},
                        {entry});
        }
    }
    return columns;
}

FigureFunction figuresOf(const std::shared_ptr<GroupBooks>& books, const GroupColumns& columns,
                         bool annualised, const Figure& missing)
{
    return [=](const LayoutRow& row, const StatementColumn& column) -> Figure {
        if (const auto value = books->sum(row, columns.behind(column), annualised))
            return *value;
        return row.isSubItem() ? "" : missing;
    };
}
