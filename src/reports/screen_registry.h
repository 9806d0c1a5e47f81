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

    // One name, one routine: throws std::logic_error for a second one.
    void add(const QString& routine, Opener opener);
    void add(const QString& routine, Opener opener, Forwarder forwarder);
    void addAll(); // the screens of every file that the program is made of
    bool contains(const QString& routine) const { return m_openers.contains(routine); }
    // The same for a routine that only passes on: whether that of this request is there.
    bool contains(const QString& routine, const ScreenRequest& request) const;
    ScreenResult open(const QString& routine, const ScreenRequest& request, Desk& desk) const;

private:
    QHash<QString, Opener> m_openers;
    QHash<QString, Forwarder> m_forwarders;
};

// A screen that the database fails tells which one it was: the complaint and what the server said.
ScreenRegistry::Opener reported(const QString& complaint, ScreenRegistry::Opener open);

// The screens of one file, which stand at its end:
//
//     const ScreenFile screens([](ScreenRegistry& registry) { registry.add("ShowForexData", showForexData);
//     });
//
// Nothing else has to name them.
class ScreenFile
{
public:
    explicit ScreenFile(void (*add)(ScreenRegistry&));
};
