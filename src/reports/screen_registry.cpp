#include "reports/screen_registry.h"

#include "core/database/database_error.h"
#include "reports/screen_request.h"

#include <stdexcept>

namespace {

using AddScreens = void (*)(ScreenRegistry&);

std::vector<AddScreens>& files()
{
    static std::vector<AddScreens> added;
    return added;
}

} // namespace

ScreenFile::ScreenFile(void (*add)(ScreenRegistry&))
{
    files().push_back(add);
}

void ScreenRegistry::add(const QString& routine, Opener opener)
{
    if (contains(routine))
        throw std::logic_error("Two screens are called " + routine.toStdString());
    m_openers.insert(routine, std::move(opener));
}

void ScreenRegistry::add(const QString& routine, Opener opener, Forwarder forwarder)
{
    add(routine, std::move(opener));
    m_forwarders.insert(routine, std::move(forwarder));
}

void ScreenRegistry::add(const QString& routine, const NodeTable& nodes)
{
    add(nodes);
    add(routine, [nodes](const ScreenRequest& asked, Desk& desk) {
        ScreenRequest request = inCapitals(asked);
        const ScreenNode* node = nodes.find(request);
        if (!node)
            return ScreenResult::nothing();
        const std::optional<ScreenResult> answer =
            nodes.prepare ? nodes.prepare(request, desk) : std::nullopt;
        return answer ? *answer : runNode(*node, request, desk);
    });
}

void ScreenRegistry::addAll()
{
    for (const AddScreens addScreens : files())
        addScreens(*this);
}

bool ScreenRegistry::contains(const QString& routine, const ScreenRequest& request) const
{
    const auto forwarder = m_forwarders.constFind(routine);
    return contains(forwarder == m_forwarders.cend() ? routine : (*forwarder)(request));
}

ScreenRegistry::Place ScreenRegistry::find(const ScreenRequest& request) const
{
    Place anywhere; // counts where the folder itself has no such node
    for (const NodeTable& table : m_tables) {
        const ScreenNode* node = table.covers(request) ? table.find(request) : nullptr;
        if (node && *table.folders)
            return {&table, node};
        if (node && !anywhere.node)
            anywhere = {&table, node};
    }
    return anywhere;
}

ScreenResult ScreenRegistry::open(const QString& routine, const ScreenRequest& request, Desk& desk) const
{
    const auto found = m_openers.constFind(routine);
    return found == m_openers.cend() ? ScreenResult::message("This screen is not available")
                                     : (*found)(request, desk);
}

ScreenRegistry::Opener reported(const QString& complaint, ScreenRegistry::Opener open)
{
    return [=](const ScreenRequest& request, Desk& desk) {
        try {
            return open(request, desk);
        } catch (const DatabaseError& error) {
            return ScreenResult::message(complaint + error.message());
        }
    };
}
