#include "company/factsheets/classification.h"

#include "core/groups/group_list.h"

#include <algorithm>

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
        CompanyGroup* group = &all;
        for (int column = 1; column < table.columnCount() && !table.isNull(row, column); column += 2) {
            const QString key = table.text(row, column).trimmed();
            const auto [found, isNew] = m_groups.try_emplace(key.toUpper());
            if (isNew) {
                found->second = {.key = key, .name = table.text(row, column + 1).trimmed(), .above = group};
                group->parts.push_back(&found->second);
            }
            group = &found->second;
            if (hasCompany)
                group->companies.push_back(place);
        }
    }
    for (auto& [key, group] : m_groups) {
        Members& companies = group.companies;
        std::sort(companies.begin(), companies.end());
        companies.erase(std::unique(companies.begin(), companies.end()), companies.end());
    }
}

const CompanyGroup* Classification::find(const QString& key) const
{
    const auto found = m_groups.find(key.trimmed().toUpper());
    return found == m_groups.end() ? nullptr : &found->second;
}
