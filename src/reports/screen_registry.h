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

    void add(const QString& routine, Opener opener);
    bool contains(const QString& routine) const { return m_openers.contains(routine); }
    ScreenResult open(const QString& routine, const ScreenRequest& request, Desk& desk) const;

private:
    QHash<QString, Opener> m_openers;
};
