#pragma once

#include "charts/price_chart/chart_events.h"
#include "core/prices/price_chart.h"
#include "reports/report_window.h"

class ChartView;
class DatePicker;
class ListCombo;
class QAbstractButton;
class QButtonGroup;
class QCheckBox;
class QLineEdit;
class QListWidget;
class QMenu;
class QRadioButton;

// The prices of a company as a chart, with volume or earnings below them, or compared with others.
class TfrmGraph : public ReportWindow
{
    Q_OBJECT

public:
    explicit TfrmGraph(Desk& desk);

    // Shows another chart. When it has no prices at all, the old one stays. Returns a text for the user that
    // names what has none.
    QString draw(PriceChart chart);
    void showChart(const PriceChart& chart, const ChartDocument& document); // drawn already
    const PriceChart& shown() const { return m_chart; }

    ChartView* const DBChart1;
    QWidget* const Panel2; // everything below the chart
    QMenu* const GraphPopUp;

    void setIdentity(const ScreenRequest& request) override;
    QString GetPrintHeader() const override;
    PrintObjects GetPrintObject(bool allOutputs = false) const override;
    bool hasOwnWork() const override { return m_chart.isComparison(); }
    // A comparison is no longer the chart of the company that it began with.
    bool shows(const ScreenRequest& request) const override
    {
        return !m_chart.isComparison() && ReportWindow::shows(request);
    }

protected:
    ScreenResult readAnew() override;

private:
    // The panel, group by group
    void makePanel();
    QWidget* makeExchanges();
    QWidget* makeBelow();
    QWidget* makePeerSets();
    QWidget* makeSearch();
    QWidget* makeIndices();
    QWidget* makeDates();
    QWidget* makeRanges();
    QWidget* makeEvents();

    DateRange shownDates() const; // of a zoomed chart the stretch that is seen
    void showState();             // of the chart, in all buttons and dates

    // What the user does
    PriceChart chartWithDates() const; // as it is, with the dates that stand below it
    void change(const PriceChart& chart);
    void chooseExchange(Exchange exchange);
    void chooseBelow(BelowPrices below);
    void compareWithIndex(int code); // 0: with none
    void choosePeerSet(const QString& name);
    void chooseDates();
    void showMonths(int months); // back from the last price; 0: all prices
    void fillListBox(const QString& text);
    void plotSelected(bool newChart);
    void fillMenu();
    void showEvents(bool on);
    void showEventsAt(int mark);
    void listAllEvents();
    void openEvents(const EventsDialog::Shown& shown, bool areAll);
    void savePicture();
    void print();
    void exportGraph();
    void importGraph();

    PriceChart m_chart;
    std::vector<ChartEvent> m_events; // one for each mark
    mutable ChartDocument m_printed;  // what GetPrintObject() gave last

    QButtonGroup* m_exchanges;
    QButtonGroup* m_below;
    QButtonGroup* m_indices;
    ListCombo* Compo_Psname;
    QLineEdit* edt_comp;
    QListWidget* ListComp;
    DatePicker* DateTimePicker1;
    DatePicker* DateTimePicker2;
    QCheckBox* CheckBox1; // events on the chart
    QCheckBox* CheckBox2; // and all of them as a list
    QPointer<EventsDialog> m_eventsDialog;
};

// Options: "exchange", "from", "to"; "below": "Close", "Volume" or "EPS".
ScreenResult ShowPriceChart(const ScreenRequest& request, Desk& desk);
