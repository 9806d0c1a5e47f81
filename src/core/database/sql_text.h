#pragma once

#include <QString>

// For the few texts that are stored or embedded, where nothing can be bound.
QString sqlLiteral(QStringView text); // 'O''Neill'
QString sqlName(QStringView name);    // "DATE"
