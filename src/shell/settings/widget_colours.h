#pragma once

#include <QString>

class QWidget;

// Gives a dialog, or a part of one, a ground and a font of the user's colour scheme, by their names there.
void setColours(QWidget& part, const QString& ground, const QString& font = {});
