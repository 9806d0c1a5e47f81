#pragma once

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/text/format_number.h"

// What a segment has in one record, wherever it stands there: its name in STOSEG1, its figure in STO1. Empty:
// nowhere.
inline QString segmentFigure(const QString& table, const QString& names, const QString& figures,
                             const QString& segment, const QString& record)
{
    QStringList places;
    for (int i = 1; i <= 10; ++i) {
        const QString number = QString::number(i);
        places << "SELECT " + names + number + " AS NAME, " + figures + number + " AS FIGURE FROM " + table +
                      " WHERE " + record;
    }
    const Value figure = g_Connection->selectValue(
        "SELECT SUM(FIGURE) FROM (" + places.join(" UNION ALL ") + ") WHERE NAME = ?", {segment});
    return figure.isNull() ? QString() : formatNumber(figure.toDouble(), u"0.00");
}
