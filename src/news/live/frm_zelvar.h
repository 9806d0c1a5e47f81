#pragma once

#include "core/prices/prices.h"
#include "reports/report_window.h"

#include <QDateTime>

class DatePicker;
class ListWithPage;
class OptionBar;
class PageView;
class QPushButton;
class QRadioButton;
class QUrl;

struct LiveItem
{
    QDateTime date;
    QString subject;
    QString text; // with the markers of live news
};

// Live news and corporate events: a list above the page of one of them or, online, a page of the network. One
// window serves them all. A page of the network that is neither, without a module in its request, has a
// window of its own with nothing else in it.
class TFrmZelvar : public ReportWindow
{
    Q_OBJECT

public:
    explicit TFrmZelvar(Desk& desk);
    static TFrmZelvar* windowFor(const ScreenRequest& request, Desk& desk);

    // Whether to read from the network. The option "online" of a request decides it, also for later ones, for
    // news and events apart; at first the settings of the installation do. The option "stored" asks for what
    // the database has, this once.
    static bool isOnline(const ScreenRequest& request);

    ListWithPage* const texts;
    TProfGrid* const ProfGrid_AF1; // parts of it
    PageView* const ZelBrowser;
    QRadioButton* const rbOnline;
    QRadioButton* const rbOffline;
    OptionBar* const PnlBottom;
    DatePicker* const DTFrom;
    DatePicker* const DTTO;
    QPushButton* const BtnSwitch; // between news and events

    void showItems(const QList<LiveItem>& items, const QString& datePattern);
    // Unless it is there already. When it can't be opened, an older page about the same stays, and without
    // one follows what is stored.
    void showAddress(const QUrl& url, bool again = false);
    void showRange(const std::optional<DateRange>& range); // none: the days cannot be chosen

    void setIdentity(const ScreenRequest& request) override;
    QList<TProfGrid*> grids() const override { return {ProfGrid_AF1}; }
    PrintObjects GetPrintObject(bool allOutputs = false) const override;
    const ListWithPage* listedTexts() const override { return texts; }
    void changeColours(const std::function<QColor(const QColor&)>& change) override;

private:
    bool isLive() const { return !identity().module.isEmpty(); }
    void readRange();
    void showStored(const QUrl& url, const QString& reason);

    OptionBar* const m_options;
    QString m_subject; // of what is shown: a key as windows have
};

// A text of live news, which has markers in place of tags: "~p", "~~p", "~b", "~~b", "~r~", "~lt~", "~gt~".
QString liveMarkup(QString text);
