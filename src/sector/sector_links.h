#pragma once

#include "reports/screen_result.h"

#include <QVariantMap>

class Desk;
class GridDocument;
class GridWindow;
struct ScreenRequest;
struct Selection;

// Where lists and fact sheets lead to. Tree and company list follow the window that opens.

ScreenResult openFactSheet(Desk& desk, const Selection& commodity);
// All series of a commodity: "PRICE", "EXPORTS", ...
ScreenResult openView(Desk& desk, const Selection& commodity, const QString& module);
// One of them. The codes name it, and the country where it is trade with one.
ScreenResult openSeries(Desk& desk, const Selection& commodity, const QString& module,
                        const QVariantMap& codes, const QString& name);

ScreenResult openMarketValues(Desk& desk, const Selection& sector);
// Of a commodity or a sector: "ANNUAL UPDATE", "SECTOR OUTLOOK", ...
ScreenResult openReports(Desk& desk, const Selection& subject, const QString& kind);
// A company of a list, whose rows keep their codes as keys: among the companies, with the others of the list.
ScreenResult openCompanyOf(GridWindow& window, const Selection& company);
ScreenResult openCompanyOf(Desk& desk, const Selection& company, GridDocument companies);

// What stands over the name of something that a click leads to.
QString linkHint(const QString& target, const QString& name = "$TEXT");

// A screen of the trees of commodities and sectors.
ScreenRequest sectorRequest(const Selection& subject, const QString& parent, const QString& node);
