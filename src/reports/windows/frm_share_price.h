#pragma once

#include "core/prices/prices.h"
#include "reports/windows/grid_window.h"

class DatePicker;
class ListCombo;

// What a screen of prices shows: the request's own choices, else those of the open window, else the last year
// on the company's exchange.
struct PriceChoices
{
    Exchange exchange = Exchange::Bse;
    bool unadjusted = false;
    DateRange dates;
    DateRange usualDates; // where none are chosen
    DateRange allDates;   // that have prices
    QString failure;      // why there is nothing to show

    void storeIn(ScreenRequest& request) const;
};

// The window of share prices, returns, averages, shareholding and deals: a grid, and below it the lists that
// its screen shows.
class TfrmSharePrice : public GridWindow
{
    Q_OBJECT

public:
    explicit TfrmSharePrice(Desk& desk);
    WindowTraits traits() const override { return {.menuProfile = 20, .hasStatistics = true}; }

    ListCombo* const cmbAdjustment; // the exchange
    ListCombo* const cmbFrom;       // adjusted or unadjusted prices
    ListCombo* const cmbPeriod;
    ListCombo* const cmbTemp2; // the index beside the prices
    DatePicker* const DateTimePickerFrom;
    DatePicker* const DateTimePickerTo;

    // Also says whose industry and house the print header names.
    void setIdentity(const ScreenRequest& request) override;
    QString GetPrintHeader() const override; // of prices also exchange, adjustment and period
    // A text of the screen's own for the caption bar, kept until the window shows another request.
    void setViewCaption(const QString& text);

    // For screens that show prices of a range of dates. What they show stands in the options of the window's
    // identity; the bar holds what the user wants to see next.
    ScreenRequest chosenPrices() const;
    void showPriceBar(const QStringList& lists, const PriceChoices& choices); // between exchange and dates
    // Go runs the routine with chosenPrices(), or shows the message when they end before they begin.
    void setPriceGo(const QString& routine, const QString& reversed = "From Date Greater than To Date.");

    // For fact sheets: a bar with the views that the sheet offers, and its figures as such or as shares of
    // their totals. To be called after each fill. A view that leads nowhere is taken back.
    void showFactSheetBar(const QStringList& views, const QString& shown,
                          std::function<ScreenResult(const QString& view)> show);

private:
    void showChoices();
    void showDates(const DateRange& dates);

    QString m_viewCaption;
    OptionBar* const pnlFactsheet;
    std::function<ScreenResult(const QString&)> m_showView;
    QString m_shownView;
};

// usual: which of all dates are shown unless others are chosen.
PriceChoices priceChoices(const ScreenRequest& request, const TfrmSharePrice* window,
                          DateRange (DateRange::*usual)() const = &DateRange::lastYear);
