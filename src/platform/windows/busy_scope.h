#pragma once

#include <functional>

// The hourglass and the main window's busy indicator, on while at least one of these lives. Work that runs in
// slices keeps one as a member.
class BusyScope
{
public:
    BusyScope();
    ~BusyScope();
    BusyScope(const BusyScope&) = delete;
    BusyScope& operator=(const BusyScope&) = delete;

    static bool isActive();
    // Called with true and false. It paints at once (repaint, not update), because the work that follows may
    // block.
    static void setIndicator(std::function<void(bool)> indicator);
};

// Puts hourglass and indicator aside while a dialog waits for the user.
class BusyPause
{
public:
    BusyPause();
    ~BusyPause();
    BusyPause(const BusyPause&) = delete;
    BusyPause& operator=(const BusyPause&) = delete;

private:
    int m_depth;
};
