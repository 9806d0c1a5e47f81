#pragma once

#include "reports/screen_result.h"

#include <QHash>

#include <functional>

class Desk;
struct ScreenRequest;

// Opening routines by their published names: "ShowFinanceScreen", "ShowSharePriceModule", ...
class ScreenRegistry
{
public:
    using Opener = std::function<ScreenResult(const ScreenRequest&, Desk&)>;

    // The routine that a request is passed on to; empty: none.
    using Forwarder = std::function<QString(const ScreenRequest&)>;

    void add(const QString& routine, Opener opener);
    void add(const QString& routine, Opener opener, Forwarder forwarder);
    bool contains(const QString& routine) const { return m_openers.contains(routine); }
    // The same for a routine that only passes on: whether that of this request is there.
    bool contains(const QString& routine, const ScreenRequest& request) const;
    ScreenResult open(const QString& routine, const ScreenRequest& request, Desk& desk) const;

private:
    QHash<QString, Opener> m_openers;
    QHash<QString, Forwarder> m_forwarders;
};
