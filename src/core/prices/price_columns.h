#pragma once

#include <QString>

// Prices, market values and what they cost compared with earnings or sales, by their names in the database:
// "LATESTEQC.DLYPRICE", "CLOSE". A price of 0 is no price: nobody traded that day, or not on that exchange.
// What the database has in such a column is read as Null then.
bool isPrice(const QString& column);

// The same for SQL that goes on working with them: "COALESCE(E.DLYPRICE, E.NSEPRICE) AS PRICE". In a list of
// columns each of them needs a name of its own.
QString knownPrices(const QString& sql);

// By LATESTEQC, of any share: that table tells the ratio of the BSE alone. For knownPrices().
inline const QString LatestPriceEarnings = "COALESCE(DLYPERAT, IIF(LATEPS > 0, NSEPRICE / LATEPS, NULL))";

// "LATESTEQC.NSEPRICE" for "LATESTEQC.DLYPRICE", and the other way round; the column itself where it tells of
// no exchange.
QString onOtherExchange(const QString& column);
