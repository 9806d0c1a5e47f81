#include "reports/screen_registry.h"

void ScreenRegistry::add(const QString& routine, Opener opener)
{
    Q_ASSERT_X(!contains(routine), "ScreenRegistry", "registered twice");
    m_openers.insert(routine, std::move(opener));
}

void ScreenRegistry::add(const QString& routine, Opener opener, Forwarder forwarder)
{
    add(routine, std::move(opener));
    m_forwarders.insert(routine, std::move(forwarder));
}

bool ScreenRegistry::contains(const QString& routine, const ScreenRequest& request) const
{
    const auto forwarder = m_forwarders.constFind(routine);
    return contains(forwarder == m_forwarders.cend() ? routine : (*forwarder)(request));
}

ScreenResult ScreenRegistry::open(const QString& routine, const ScreenRequest& request, Desk& desk) const
{
    const auto found = m_openers.constFind(routine);
    return found == m_openers.cend() ? ScreenResult::message("This screen is not available")
                                     : (*found)(request, desk);
}
