#pragma once

#include <QObject>

// named("btnNew", new QPushButton("&New")): a control with the name it is found by.
template <class Control>
Control* named(const char* name, Control* control)
{
    control->setObjectName(name);
    return control;
}
