#pragma once

#include "reports/screen_request.h"

// A control of the main window that it gives to a routine: its tab's grid or tree, the button that was
// pressed.
template <class Control>
Control* given(const ScreenRequest& request, const char* name)
{
    return qobject_cast<Control*>(request.options.value(name).value<QObject*>());
}
