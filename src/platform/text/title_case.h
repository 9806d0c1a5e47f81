#pragma once

#include <QString>

// "STOCK  exchange" gives "Stock Exchange".
QString TitleCase(const QString& text);
QString ProperCase(const QString& text); // "INDIA LTD" gives "India ltd"
