#include "templates/sections/market/share_prices.h"

#include "core/figures/company_figures.h"
#include "core/prices/risk.h"
#include "platform/grid/grid_document.h"
#include "platform/text/format_number.h"
#include "reports/blocks/section_sheet.h"

DayPrices readShare(CompanyFigures& company, Exchange exchange, int months)
{
    for (const Exchange from : {exchange, otherExchange(exchange)}) {
        const QDate last = priceDates(from, company.company()).last;
        if (last.isValid())
            return readDays(company.database(), from, company.company(),
                            {last.addMonths(-months).addDays(-7), last});
    }
    return {};
}

Number returned(const DayPrices& days, const QDate& since, const QDate& upTo)
{
    if (days.empty() || days.back().date != upTo)
        return {};
    return returnSince(days, since, days.back().close);
}

QString betaText(TFIBXConnection& database, const DayPrices& share)
{
    if (share.empty())
        return riskText({});
    const DateRange year{share.back().date.addDays(-365), share.back().date};
    return riskText(ShareRisk(share, readDays(database, Exchange::Bse, SensexCode, year)).beta(year));
}

void writeYearRange(SectionSheet& sheet, int column, int row)
{
    const Number high = quoted(sheet.company, "LATESTEQC.HIGH52"),
                 low = quoted(sheet.company, "LATESTEQC.LOW52");
    sheet.grid.setText(column, row,
                       high && low
                           ? formatNumber(high.value(), u"0.00") + "/" + formatNumber(low.value(), u"0.00")
                           : sheet.missing);
    sheet.grid.setAlign(column, row, Qt::AlignRight);
}
