#pragma once

#include <QIcon>
#include <QString>

// One of the program's own icons, by its file name in icons/ without the ending: icon("folder-open").
QIcon icon(const QString& name);
