#include "core/prices/risk.h"

#include "platform/text/format_number.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

double rounded(double value, double parts)
{
    return std::round(value * parts) / parts;
}

// Prices and changes count to two decimals.
double change(double before, double now)
{
    const double from = rounded(before, 100);
    return rounded((rounded(now, 100) - from) / from * 100, 100);
}

double mean(std::span<const double> values)
{
    return std::accumulate(values.begin(), values.end(), 0.0) / double(values.size());
}

double variance(std::span<const double> values, double divisor)
{
    const double middle = mean(values);
    double sum = 0;
    for (const double value : values)
        sum += (value - middle) * (value - middle);
    return sum / divisor;
}

std::optional<double> ifFinite(double value)
{
    return std::isfinite(value) ? std::optional(value) : std::nullopt;
}

} // namespace

ShareRisk::ShareRisk(const DayPrices& share, const DayPrices& index)
{
    const DayPrice* shareBefore = nullptr;
    const DayPrice* indexBefore = nullptr;
    auto other = index.begin();
    for (const DayPrice& day : share) {
        while (other != index.end() && other->date < day.date)
            ++other;
        if (other == index.end())
            break;
        if (other->date != day.date)
            continue;
        m_days.push_back(day.date);
        m_changes.push_back(shareBefore ? change(shareBefore->close, day.close) : 0);
        m_indexChanges.push_back(indexBefore ? change(indexBefore->close, other->close) : 0);
        m_returns.push_back(rounded(day.dayReturn.value_or(m_changes.back()), 10000));
        shareBefore = &day;
        indexBefore = &*other;
    }
}

std::size_t ShareRisk::firstDay(const QDate& from) const
{
    return std::size_t(std::lower_bound(m_days.begin(), m_days.end(), from) - m_days.begin());
}

std::size_t ShareRisk::baseDay(const QDate& upTo) const
{
    const std::size_t after = firstDay(upTo.addDays(1));
    return after == 0 ? 0 : after - 1;
}

std::optional<double> ShareRisk::beta(const DateRange& dates, Variance kind) const
{
    const std::size_t first = firstDay(dates.first) + 1; // the first day has no change within the range
    const std::size_t end = firstDay(dates.last.addDays(1));
    if (end < first + 2)
        return std::nullopt;
    const auto share = std::span(m_changes).subspan(first, end - first);
    const auto index = std::span(m_indexChanges).subspan(first, end - first);
    const double divisor = double(index.size()) - (kind == Variance::Sample ? 1 : 0);
    return ifFinite(Covariance(share, index) / variance(index, divisor));
}

std::optional<double> ShareRisk::deviation(const DateRange& dates) const
{
    const std::size_t first = baseDay(dates.first) + 1;
    const std::size_t end = firstDay(dates.last.addDays(1));
    if (end < first + 2)
        return std::nullopt;
    const auto returns = std::span(m_returns).subspan(first, end - first);
    return ifFinite(std::sqrt(variance(returns, double(returns.size()) - 1)));
}

Exchange exchangeOfIndex(int index, Exchange share)
{
    constexpr int nseAlone[] = {NiftyCode, 26753, 27176, 22115, 22116, 26768,
                                26771,     26769, 24484, 22113, 22114};
    const bool isNse = std::find(std::begin(nseAlone), std::end(nseAlone), index) != std::end(nseAlone);
    return isNse ? Exchange::Nse : share;
}

std::optional<double> CalcBeta(Exchange exchange, int index, int company, const DateRange& dates)
{
    const Exchange from = exchangeOfIndex(index, exchange);
    return ShareRisk(readDays(from, company, dates), readDays(from, index, dates)).beta(dates);
}

std::optional<double> CalcBetaFromReturns(Exchange exchange, int index, int company, const DateRange& dates)
{
    const Exchange from = exchangeOfIndex(index, exchange);
    const DateRange read = daysForDeviation(dates);
    return deviationOf(readDays(from, company, read), readDays(from, index, read), dates);
}

DateRange daysForDeviation(const DateRange& dates)
{
    constexpr int farthest = 25;
    return {dates.first.addDays(-farthest), dates.last};
}

std::optional<double> deviationOf(const DayPrices& share, const DayPrices& index, const DateRange& dates)
{
    if (share.empty() || share.front().date > dates.first)
        return std::nullopt;
    return ShareRisk(share, index).deviation(dates);
}

DateRange daysUpToLastPrice(Exchange exchange, int company, int days)
{
    const QDate last = priceDates(exchange, company).last;
    return {last.addDays(-days), last};
}

double Covariance(std::span<const double> x, std::span<const double> y)
{
    constexpr double nothing = 1e-7;
    if (x.empty() || x.size() != y.size())
        return 0;
    const double meanX = mean(x);
    const double meanY = mean(y);
    const double products = std::inner_product(x.begin(), x.end(), y.begin(), 0.0);
    if (std::abs(meanX) < nothing || std::abs(meanY) < nothing || std::abs(products) < nothing)
        return 0;
    return products / double(x.size()) - meanX * meanY;
}

QString riskText(const std::optional<double>& figure)
{
    return figure ? formatNumber(*figure, u"0.0000") : "NA";
}
