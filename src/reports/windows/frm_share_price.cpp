#include "reports/windows/frm_share_price.h"

#include "platform/controls/date_picker.h"
#include "platform/controls/list_combo.h"
#include "platform/controls/option_bar.h"
#include "platform/grid/prof_grid.h"
#include "platform/text/date_format.h"
#include "platform/windows/guard.h"
#include "reports/desk.h"
#include "reports/industry_house.h"
#include "reports/tools/market_shares.h"

#include <QLayout>
#include <QPushButton>

namespace {

const QStringList Exchanges = {"BSE", "NSE"};
const QStringList Adjustments = {"Adjusted", "Unadjusted"};

template <class Control>
Control* withHint(Control* control, const QString& hint)
{
    control->setToolTip(hint);
    return control;
}

} // namespace

TfrmSharePrice::TfrmSharePrice(Desk& desk)
    : GridWindow(desk), cmbAdjustment(withHint(pnlBottom->add("cmbAdjustment", new ListCombo), "Exchange")),
      cmbFrom(withHint(pnlBottom->add("cmbFrom", new ListCombo),
                       "Prices adjusted for bonus shares and splits, "
                       "or as they were paid")),
      cmbPeriod(withHint(pnlBottom->add("cmbPeriod", new ListCombo), "Period of each row")),
      cmbTemp2(withHint(pnlBottom->add("cmbTemp2", new ListCombo), "Index beside the prices")),
      DateTimePickerFrom(pnlBottom->add("DateTimePickerFrom", new DatePicker)),
      DateTimePickerTo(pnlBottom->add("DateTimePickerTo", new DatePicker)), pnlFactsheet(new OptionBar(this))
{
    pnlFactsheet->setObjectName("pnlFactsheet");
    layout()->addWidget(pnlFactsheet);
    pnlBottom->addLabel("lblFromYear", "From");
    pnlBottom->addLabel("lblToYear", "To");
    connectGuarded(cmbAdjustment, &ListCombo::chosen, this, [this] {
        const std::optional<Exchange> exchange = exchangeNamed(cmbAdjustment->currentText());
        if (exchange && identity().options.contains("prices"))
            showDates(priceDates(*exchange, identity().code.toInt()));
    });
    connectGuarded(cmbPeriod, &ListCombo::chosen, this, [this] {
        // The risk figures of another period begin on the first exchange again.
        if (identity().hChild == "SHARE PRICE TOOLS")
            cmbAdjustment->selectText(
                exchangeName(priceDates(Exchange::Bse, identity().code.toInt()).isEmpty() ? Exchange::Nse
                                                                                          : Exchange::Bse));
    });
}

void TfrmSharePrice::setIdentity(const ScreenRequest& request)
{
    if (!identity().sameWindow(request))
        m_viewCaption.clear();
    GridWindow::setIdentity(request);
    getIndHouse(*this);

    QStringList parts{identity().hParent, identity().hChild, request.coName};
    parts.removeAll({});
    setWindowTitle(parts.join(" - "));
    parts.prepend(request.module);
    setCaption(m_viewCaption.isEmpty() ? " " + parts.join(" >> ") : m_viewCaption);
}

QString TfrmSharePrice::GetPrintHeader() const
{
    const QVariantMap& shown = identity().options;
    const auto date = [&](const char* option) {
        return formatDate(shown.value(option).toDate(), u"dd/MM/yyyy");
    };
    QStringList lines{GridWindow::GetPrintHeader()};
    if (shown.contains("exchange"))
        lines << "Exchange : " + shown["exchange"].toString();
    if (shown.contains("prices"))
        lines << "Prices : " + shown["prices"].toString();
    if (shown.contains("from")) {
        const QString period = shown.value("period").toString();
        lines << "Period : " + (period.isEmpty() ? QString() : period + ", ") + date("from") + " - " +
                     date("to");
    }
    return lines.join("\r\n");
}

void TfrmSharePrice::setViewCaption(const QString& text)
{
    m_viewCaption = text;
    setCaption(text);
}

ScreenRequest TfrmSharePrice::chosenPrices() const
{
    ScreenRequest request = this->request();
    request.options.insert("exchange", cmbAdjustment->currentText());
    request.options.insert("prices", cmbFrom->currentText());
    request.options.insert("period", cmbPeriod->currentText());
    request.options.insert("index", cmbTemp2->code());
    request.options.insert("from", DateTimePickerFrom->date());
    request.options.insert("to", DateTimePickerTo->date());
    return request;
}

void TfrmSharePrice::showPriceBar(const QStringList& lists, const PriceChoices& choices)
{
    if (cmbAdjustment->texts() != Exchanges)
        cmbAdjustment->setEntries(Exchanges);
    if (cmbFrom->texts() != Adjustments)
        cmbFrom->setEntries(Adjustments);
    setUsualDays(choices.usualDates);
    for (DatePicker* picker : {DateTimePickerFrom, DateTimePickerTo})
        picker->setLimits(choices.allDates.first, choices.allDates.last);
    showChoices();
    pnlBottom->showControls(
        QStringList{"cmbAdjustment"} + lists +
        QStringList{"lblFromYear", "DateTimePickerFrom", "lblToYear", "DateTimePickerTo", "BtnGo"});
}

void TfrmSharePrice::setPriceGo(const QString& routine, const QString& reversed)
{
    setGo([this, routine, reversed] {
        if (DateTimePickerTo->date() < DateTimePickerFrom->date())
            return ScreenResult::message(reversed);
        const ScreenResult result = desk().run(routine, chosenPrices());
        if (!result) {
            // The grid still shows what it did, and so should the bar.
            const std::optional<Exchange> exchange = exchangeNamed(identity().options["exchange"].toString());
            if (exchange)
                showDates(priceDates(*exchange, identity().code.toInt()));
            showChoices();
        }
        return result;
    });
}

void TfrmSharePrice::showChoices()
{
    const QVariantMap& shown = identity().options;
    cmbAdjustment->selectText(shown["exchange"].toString());
    cmbFrom->selectText(shown["prices"].toString());
    cmbPeriod->selectText(shown["period"].toString());
    cmbTemp2->selectCode(shown["index"].toString());
    DateTimePickerFrom->setDate(shown["from"].toDate());
    DateTimePickerTo->setDate(shown["to"].toDate());
}

void TfrmSharePrice::showDates(const DateRange& dates)
{
    if (dates.isEmpty())
        return;
    DateTimePickerFrom->setLimits(dates.first, dates.last);
    DateTimePickerTo->setLimits(dates.first, dates.last);
    DateTimePickerFrom->setDate(dates.lastYear().first);
    DateTimePickerTo->setDate(dates.last);
}

void TfrmSharePrice::showFactSheetBar(const QStringList& views, const QString& shown,
                                      std::function<ScreenResult(const QString& view)> show)
{
    keepView();
    m_showView = std::move(show);
    auto* list = pnlFactsheet->get<ListCombo>("cmbFactsheet");
    auto* figures = pnlFactsheet->get<ListCombo>("scbCombo2");
    if (!pnlFactsheet->control("btnGo1")) {
        connectGuarded(list, &ListCombo::chosen, this, [this, list] {
            act([&] {
                const ScreenResult result = m_showView(list->currentText());
                if (!result)
                    list->selectText(m_shownView);
                return result;
            });
        });
        figures->setEntries(FigureChoices);
        const auto go = [this, figures] { showFigures(figures->currentText()); };
        connectGuarded(pnlFactsheet->add("btnGo1", new QPushButton("Go")), &QPushButton::clicked, this, go);
        connectGuarded(pnlFactsheet, &OptionBar::entered, this, go);
    }
    list->setEntries(views);
    list->selectText(shown);
    m_shownView = shown;
    figures->selectText(FigureChoices.first());
    pnlFactsheet->showControls({"cmbFactsheet", "scbCombo2", "btnGo1"});
}

void PriceChoices::storeIn(ScreenRequest& request) const
{
    request.options.insert("exchange", exchangeName(exchange));
    request.options.insert("prices", Adjustments.at(unadjusted));
    request.options.insert("from", dates.first);
    request.options.insert("to", dates.last);
}

PriceChoices priceChoices(const ScreenRequest& request, const TfrmSharePrice* window,
                          DateRange (DateRange::*usual)() const)
{
    QVariantMap chosen = window ? window->identity().options : QVariantMap();
    chosen.insert(request.options);
    const int company = request.code.trimmed().toInt();
    PriceChoices choices;
    choices.unadjusted = chosen["prices"].toString().compare(Adjustments.last(), Qt::CaseInsensitive) == 0;
    if (const std::optional<Exchange> exchange = exchangeNamed(chosen["exchange"].toString())) {
        choices.exchange = *exchange;
        choices.allDates = priceDates(*exchange, company);
    } else if (const std::optional<Listing> listing = findListing(company)) {
        choices.exchange = listing->exchange;
        choices.allDates = listing->dates;
    }
    if (choices.allDates.isEmpty()) {
        choices.failure = "No Data Found";
        return choices;
    }

    choices.usualDates = (choices.allDates.*usual)();
    choices.dates = chosenDays(chosen, choices.usualDates, window);
    if (choices.dates.isEmpty())
        choices.failure = "From Date Greater than To Date.";
    return choices;
}
