#pragma once

#include <QStringList>

#include <ostream>

// Lets a failed comparison of texts show them as text.
inline void PrintTo(const QString& text, std::ostream* out)
{
    *out << '"' << text.toStdString() << '"';
}

inline void PrintTo(const QStringList& items, std::ostream* out)
{
    *out << "{\"" << items.join("\", \"").toStdString() << "\"}";
}
