#pragma once

#include "reports/screen_nodes.h"

#include <QHash>

#include <functional>

class Desk;
struct ScreenRequest;

// Which screen serves a node of the trees, and the opening routines by their names.
class ScreenRegistry
{
public:
    using Opener = std::function<ScreenResult(const ScreenRequest&, Desk&)>;

    // The routine that a request is passed on to; empty: none.
    using Forwarder = std::function<QString(const ScreenRequest&)>;

    // One name, one routine: throws std::logic_error for a second one.
    void add(const QString& routine, Opener opener);
    void add(const QString& routine, Opener opener, Forwarder forwarder);
    // The nodes of a subject, which the trees then offer. With a name, that routine opens any of them.
    void add(const NodeTable& nodes) { m_tables << nodes; }
    void add(const QString& routine, const NodeTable& nodes);
    void addAll(); // the screens of every file that the program is made of
    bool contains(const QString& routine) const { return m_openers.contains(routine); }
    // The same for a routine that only passes on: whether that of this request is there.
    bool contains(const QString& routine, const ScreenRequest& request) const;
    // The row that serves a request, with its table; none: null.
    struct Place
    {
        const NodeTable* table = nullptr;
        const ScreenNode* node = nullptr;
    };
    Place find(const ScreenRequest& request) const;
    ScreenResult open(const QString& routine, const ScreenRequest& request, Desk& desk) const;

private:
    QHash<QString, Opener> m_openers;
    QHash<QString, Forwarder> m_forwarders;
    QList<NodeTable> m_tables;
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
