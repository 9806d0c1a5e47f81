#pragma once

#include "reports/screen_result.h"
#include "sector/views/display_format.h"
#include "sector/views/sector_view.h"

#include <QVariantMap>

#include <functional>

class TISectorForm;

// Where a view leads to: a click on a name opens its series, or rows below it.
class NextLevel
{
public:
    // A comparison shows this period, and so do the rows that open.
    NextLevel(TISectorForm& window, const DisplayFormat& format, const QDate& latest);

    bool isLink(int column, int row) const;
    ScreenResult follow(int column, int row) const;
    ScreenResult openLevel(const QString& level) const; // "Level 1", below the selected row
    void addHints() const;                              // to names that lead on

private:
    bool isByCountry() const;
    int nameColumn() const;
    ScreenResult open(int row) const;
    ScreenResult openBelow(int row, const std::optional<SubModule>& sub) const;

    TISectorForm& m_window;
    DisplayFormat m_format;
    QDate m_latest;
};

// Runs what opens a view. Its layout comes from the database and may name what isn't there: that is logged,
// and the user has no data.
ScreenResult openLogged(const std::function<ScreenResult()>& open);

// All series of one kind: the prices of a commodity, its exports, ...
std::optional<SectorView> listView(const QString& commodity, const QString& module);
// One of them, which the codes name, as the format of the list says; nothing when the database has no such
// view.
std::optional<SectorView> seriesView(const SectorView& list, const DisplayFormat& format,
                                     const QVariantMap& codes);
ScreenResult openSeries(TISectorForm& window, const SectorView& view, const QString& name);
