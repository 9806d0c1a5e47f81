#pragma once

#include "core/prices/prices.h"
#include "platform/chart/chart_document.h"

#include <QDialog>

class Desk;

// A corporate event on a price chart.
struct ChartEvent
{
    QDate date;
    int mark = 0;      // its kind
    QString name;      // "EX DIVIDEND"
    QString shortName; // "XD"
};

// Why a comparison shows none.
inline const QString EventsOfOne = QStringLiteral("Events is applicable for only single Company");

// The newest first.
std::vector<ChartEvent> readEvents(int company, Exchange exchange, const DateRange& dates);

// Marks each event on the first series. Those of days without a price are left out; the others have the marks
// of the same number.
void markEvents(ChartDocument& chart, std::vector<ChartEvent>& events);

// What is told of the events, kind by kind as the database lays it out.
class EventsDialog : public QDialog
{
    Q_OBJECT

public:
    struct Shown
    {
        int company = 0;
        std::vector<ChartEvent> events = {};
        std::optional<Exchange> exchange = {}; // none: both
    };
    // Of all events of the chart, or of those at one place, with a button that asks for all.
    EventsDialog(Desk& desk, QWidget* window, const Shown& shown, bool areAll);

signals:
    void allAsked();
};
