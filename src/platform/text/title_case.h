#pragma once

#include <QString>

// "STOCK  exchange" gives "Stock Exchange".
QString TitleCase(const QString& text);
