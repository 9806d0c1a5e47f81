#include "core/groups/active_set.h"

void ActiveSet::add(const QString& name, const QString& code)
{
    if (m_codes.contains(code))
        return;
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
