#include "platform/windows/busy_scope.h"

#include <QGuiApplication>

#include <utility>

namespace {

int depth = 0;
std::function<void(bool)> showIndicator;

void show(bool busy)
{
    if (busy)
        QGuiApplication::setOverrideCursor(Qt::WaitCursor);
    else
        QGuiApplication::restoreOverrideCursor();
    if (showIndicator)
        showIndicator(busy);
}

} // namespace

BusyScope::BusyScope()
{
    if (depth++ == 0)
        show(true);
}

BusyScope::~BusyScope()
{
    if (--depth == 0)
        show(false);
}

bool BusyScope::isActive()
{
    return depth > 0;
}

void BusyScope::setIndicator(std::function<void(bool)> indicator)
{
    showIndicator = std::move(indicator);
}

BusyPause::BusyPause() : m_depth(std::exchange(depth, 0))
{
    if (m_depth > 0)
        show(false);
}

BusyPause::~BusyPause()
{
    // A scope opened meanwhile and still alive has the hourglass on already.
    if (m_depth > 0 && depth == 0)
        show(true);
    depth += m_depth;
}
