#pragma once

#include "core/prices/prices.h"
#include "reports/screen_result.h"
#include "sector/views/sector_view.h"

#include <QObject>

#include <functional>

class GridWindow;
class TRecordSet;

// The controls below a view: those that its rows in the database name, in their order. They say what the
// window shows, and Go opens what they say then. What a control means is its role: SELECTION the frequency,
// SELECTION1 the kind of view, MONTHFROM, YEARFROM, MONTHTO, YEARTO, DATEFROM and DATETO its time, VARIANCE
// the changes. Where there is a SELECTION2, it offers markets, grades or whatever SELECTION1 says. One
// without a role goes by its name.
class InputPanel : public QObject
{
    Q_OBJECT

public:
    explicit InputPanel(GridWindow& window);

    using Go = std::function<ScreenResult()>;
    // The records lie within these times. Levels that open below a row have a Go of their own.
    void show(const SectorView& view, const DateRange& times, Go go, Go openLevel);

    // The view that was shown, as the controls have it now; nothing when there is none of that kind.
    std::optional<SectorView> chosen() const;
    QString text(const QString& role) const; // of a list that is shown

private:
    void build();
    void buildLevels();
    void addList(const QString& name, const QString& role, const TRecordSet& row);
    QString shownText(const QString& role) const;
    template <class Control>
    Control* control(const QString& role) const;
    void showControls();

    void follow(const QString& role); // the user took another entry
    void changeFrequency();
    void fillKinds();
    void changePeriod(bool isFrom);
    void showPeriod();
    void showMonth(const QString& which, const QDate& month);
    QDate monthOf(const QString& which, const QDate& missing) const;

    GridWindow& m_window;
    Go m_go;
    Go m_openLevel;
    SectorView m_view;
    DateRange m_times;
    DateRange m_period;              // that the lists of months say
    QHash<QString, QString> m_roles; // names of controls
    QStringList m_controls;
};
