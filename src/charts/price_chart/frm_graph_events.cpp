#include "charts/price_chart/frm_graph.h"
#include "platform/chart/chart_view.h"
#include "platform/text/date_format.h"
#include "platform/windows/guard.h"

#include <QCheckBox>

// Corporate events on the price chart.

void TfrmGraph::showEvents(bool on)
{
    QString failure;
    ChartDocument document = DBChart1->document();
    document.marks.clear();
    m_events.clear();
    delete m_eventsDialog;
    if (on && m_chart.isComparison()) {
        failure = EventsOfOne;
    } else if (on) {
        m_events = readEvents(m_chart.series.first().code, m_chart.exchange, m_chart.dates);
        markEvents(document, m_events);
        if (m_events.empty())
            failure = "No Events are there between" + formatDate(m_chart.dates.first, u"MM/dd/yyyy") +
                      " and  " + formatDate(m_chart.dates.last, u"MM/dd/yyyy");
    }
    if (document.marks.size() + DBChart1->document().marks.size() > 0)
        DBChart1->updateDocument(document);
    CheckBox1->setChecked(!m_events.empty());
    CheckBox2->setVisible(!m_events.empty());
    if (!failure.isEmpty())
        act([&] { return ScreenResult::message(failure); });
}

void TfrmGraph::showEventsAt(int mark)
{
    EventsDialog::Shown shown{.company = m_chart.series.first().code};
    for (const ChartEvent& event : m_events) { // several may stand at one place
        if (event.date == m_events.at(mark).date)
            shown.events.push_back(event);
    }
    openEvents(shown, false);
    connectGuarded(m_eventsDialog.data(), &EventsDialog::allAsked, this, &TfrmGraph::listAllEvents);
}

void TfrmGraph::listAllEvents()
{
    openEvents({m_chart.series.first().code, m_events, m_chart.exchange}, true);
    connect(m_eventsDialog, &QObject::destroyed, CheckBox2, [box = CheckBox2] { box->setChecked(false); });
}

void TfrmGraph::openEvents(const EventsDialog::Shown& shown, bool areAll)
{
    if (m_eventsDialog) {
        m_eventsDialog->disconnect(CheckBox2);
        m_eventsDialog->deleteLater(); // it may be the one that asks
    }
    CheckBox2->setChecked(areAll);
    m_eventsDialog = new EventsDialog(desk(), this, shown, areAll);
    m_eventsDialog->show();
}
