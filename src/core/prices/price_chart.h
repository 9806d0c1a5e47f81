#pragma once

#include "core/prices/prices.h"
#include "platform/chart/chart_document.h"

#include <QList>
#include <QStringList>

// A company or index on a price chart.
struct PlottedSeries
{
    QString name;
    int code = 0;
    int colour = -1; // of the palette; stays while others come and go

    bool isIndex() const { return code == SensexCode || code == NiftyCode; }
    bool operator==(const PlottedSeries&) const = default;
};

enum class BelowPrices { Nothing, Volume, Eps };

// What a price chart shows. One series: its closing prices, with volume or earnings below them. Several: how
// each has changed since its first price in the range, in percent.
struct PriceChart
{
    QList<PlottedSeries> series;
    Exchange exchange = Exchange::Bse;
    DateRange dates;
    BelowPrices below = BelowPrices::Nothing;
    bool asBars = true;      // volume and earnings; else lines
    bool isAdjusted = false; // what stands below the prices, for bonus shares and splits, as they are

    bool isComparison() const { return series.size() > 1; }
    bool contains(int code) const;
    void add(const PlottedSeries& added, bool first = false);
    void remove(int code);
};

// Reads the prices and draws them. Series without prices in the range are taken off the chart and their names
// returned. Prices come from the chart's exchange; those of a company that is only on the other one from
// there.
QStringList drawPrices(PriceChart& chart, ChartDocument& document);

// The line below the title: of a single series the latest price that is shown and the way to it.
QString priceSummary(const PriceChart& chart, const ChartDocument& shown);
