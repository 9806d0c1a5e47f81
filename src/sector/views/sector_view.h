#pragma once

#include "sector/views/sub_module.h"

#include <QDate>
#include <QHash>
#include <QMetaType>

// Changes from period to period: beside the figures of both, or in their place.
enum class Changes { None, Beside, Alone };

// All that a sector window shows. Clicks and the input panel write one, and each window keeps its own.
struct SectorView
{
    SubModule sub = {};
    QHash<QString, QString> chosen = {}; // by column: COMMODITYCODE, UNIQUECOMMCODE, COUNTRY, ...
    QString kind = {};                   // MARKET, GRADE, ...: only series of this one
    QString kindCode = {};
    QChar frequency = {}; // D, W, M; null: that of the sub-module
    QDate from = {};      // invalid: the latest periods
    QDate to = {};
    Changes changes = Changes::None;

    Step step() const { return frequency == 'D' ? Step::Day : frequency == 'W' ? Step::Week : sub.step; }
    bool operator==(const SectorView&) const = default;
};
Q_DECLARE_METATYPE(SectorView)
