#include "core/groups/active_set.h"

void ActiveSet::add(const QString& name, const QString& code)
{
    for (int i = 0; i < m_names.size(); ++i) {
        if (m_codes.at(i) == code && m_names.at(i).compare(name, Qt::CaseInsensitive) == 0)
            return;
    }
    m_names << name;
    m_codes << code;
    m_modified = true;
}

void ActiveSet::removeAt(int index)
{
    m_names.removeAt(index);
    m_codes.removeAt(index);
    m_modified = !isEmpty();
}

void ActiveSet::clear()
{
    *this = {};
}
