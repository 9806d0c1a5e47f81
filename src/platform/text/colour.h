#pragma once

#include <QColor>
#include <QString>

#include <optional>

// Colours are stored as integers 0x00BBGGRR, in tables as decimal or "$00BBGGRR" texts.
QColor colourFromBgr(quint32 value);
quint32 colourToBgr(const QColor& colour);
std::optional<QColor> colourFromText(QStringView text);
QString colourToText(const QColor& colour); // "$00BBGGRR"
