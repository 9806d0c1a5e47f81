#include "company/factsheets/classification.h"

#include "core/groups/group_list.h"

Classification::Classification(const TRecordSet& records, const ScoreBoard& board)
{
    const ResultTable& table = records.table();
    CompanyGroup& all = m_groups[GroupList::AllOfKind];
    all.key = GroupList::AllOfKind;
    for (int row = 0; row < table.rowCount(); ++row) {
        const bool hasCompany = !table.isNull(row, 0);
        const int place = hasCompany ? board.placeOf(int(table.integer(row, 0))) : -1;
        if (hasCompany && place < 0)
            continue;
        const int order = int(table.integer(row, 1));
        CompanyGroup* group = &all;
        for (int column = 2; column < table.columnCount() && !table.isNull(row, column); column += 2) {
            const QString key = table.text(row, column).trimmed();
            const auto [found, isNew] = m_groups.try_emplace(key.toUpper());
            if (isNew) {
                found->second = {.key = key,
                                 .name = table.text(row, column + 1).trimmed(),
                                 .above = group,
                                 .place = order};
                group->parts.push_back(&found->second);
            }
            group = &found->second;
            group->place = std::min(group->place, order);
            if (hasCompany)
                group->companies.push_back(place);
        }
    }
    for (auto& [key, group] : m_groups) {
        group.companies = eachOnce(std::move(group.companies));
        std::sort(group.parts.begin(), group.parts.end(),
                  [](const CompanyGroup* a, const CompanyGroup* b) { return a->place < b->place; });
    }
}

const CompanyGroup* Classification::find(const QString& key) const
{
    const auto found = m_groups.find(key.trimmed().toUpper());
    return found == m_groups.end() ? nullptr : &found->second;
}
