#pragma once

#include <QApplication>
#include <QWidget>

// The window of this class that stands open by itself, beside the reports. Null: none does.
template <class Window>
Window* shownWindow()
{
    for (QWidget* window : QApplication::topLevelWidgets()) {
        auto* found = qobject_cast<Window*>(window);
        if (found && found->isVisible())
            return found;
    }
    return nullptr;
}
