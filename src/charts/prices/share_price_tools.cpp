#include "core/database/record_set.h"
#include "core/prices/price_periods.h"
#include "core/prices/risk.h"
#include "platform/controls/list_combo.h"
#include "platform/text/date_format.h"
#include "reports/open_grid.h"
#include "reports/screen_registry.h"
#include "reports/windows/frm_share_price.h"

namespace {

// What a share is measured against.
int indexFor(PricePeriod period, Exchange exchange)
{
    constexpr int nseIndexOfYears = 26753;
    if (exchange == Exchange::Bse)
        return SensexCode;
    return period == PricePeriod::Yearly ? nseIndexOfYears : NiftyCode;
}

// The day on which each period ends. Days come newest first, longer periods oldest first.
std::vector<QDate> periodEnds(PricePeriod period, int company, const PriceChoices& choices,
                              const DayPrices& share)
{
    std::vector<QDate> ends;
    if (period == PricePeriod::Daily) {
        for (auto day = share.rbegin(); day != share.rend() && day->date >= choices.dates.first; ++day) {
            if (day->date <= choices.dates.last)
                ends.push_back(day->date);
        }
        return ends;
    }
    for (TRecordSet row = readPeriods(period, {.company = company,
                                              .exchange = choices.exchange,
                                              .dates = choices.dates,
                                              .index = indexFor(period, choices.exchange),
                                              .indexExchange = choices.exchange});
         !row.Eof(); row.MoveNext())
        ends.push_back(row.FieldByNameAsDate("ODATE"));
    return ends;
}

// Each figure is that of the year up to its day.
GridDocument riskGrid(const std::vector<QDate>& ends, const ShareRisk& risk)
{
    GridDocument grid(3, int(ends.size()) + 1);
    grid.setFixedCols(1);
    grid.setFixedRows(1);
    grid.setRowTexts(0, {"Date", "Standard Deviation", "Beta"});
    grid.setFormat(QRect(0, 0, 3, 1), {.bold = true, .align = Qt::AlignHCenter});
    for (const int column : {1, 2})
        grid.setColumnFormat(column, {.align = Qt::AlignRight});
    const auto write = [&](int column, int row, const std::optional<double>& figure) {
        if (figure)
            grid.setNumber(column, row, *figure, "0.0000");
        else
            grid.setText(column, row, "NA");
    };
    int row = 0;
    for (const QDate& day : ends) {
        grid.setText(0, ++row, formatDate(day, u"dd/MM/yyyy"));
        write(1, row, risk.deviation({day.addYears(-1).addDays(1), day}));
        write(2, row, risk.beta({day.addYears(-1), day}, Variance::Sample));
    }
    return grid;
}

ScreenResult showRisk(const ScreenRequest& asked, Desk& desk, PricePeriod period)
{
    auto* window = desk.findWindow<TfrmSharePrice>(asked);
    const PriceChoices choices = priceChoices(asked, window, &DateRange::lastMonth);
    if (!choices.failure.isEmpty())
        return ScreenResult::message(choices.failure);
    const int company = asked.code.trimmed().toInt();
    // Also the year before the first day, and what lies before that: financial years begin earlier, too.
    const DateRange read{choices.dates.first.addYears(-3), choices.allDates.last};
    const DayPrices share = readDays(choices.exchange, company, read);
    const std::vector<QDate> ends = periodEnds(period, company, choices, share);
    if (ends.empty())
        return ScreenResult::noData();
    const ShareRisk risk(share, readDays(choices.exchange, indexFor(period, choices.exchange), read));

    ScreenRequest request = asked;
    choices.storeIn(request);
    request.options.remove("prices"); // adjusted, always
    request.options.insert("period", periodName(period));
    window = openGrid<TfrmSharePrice>(request, desk, riskGrid(ends, risk));
    window->setViewCaption(" " + window->identity().hParent + "  >>  " + window->identity().hChild + " >> " +
                           exchangeName(choices.exchange) + " >> " + request.coName + " ");
    if (window->cmbPeriod->count() == 0)
        window->cmbPeriod->setEntries(periodNames());
    window->setPriceGo("ShowSharePriceTools");
    window->showPriceBar({"cmbPeriod"}, choices);
    return ScreenResult::window(window);
}

// How far the daily returns of a share spread, and how it moves with its exchange's index, over the year up
// to each day, week, month or year. Options: "period", "exchange", "from", "to".
ScreenResult ShowSharePriceTools(const ScreenRequest& request, Desk& desk)
{
    const QString period = request.options.value("period").toString();
    return showRisk(request, desk, periodNamed(period).value_or(PricePeriod::Daily));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowSharePriceTools", ShowSharePriceTools);
});

} // namespace
