#pragma once

#include "reports/desk.h"

#include <QObject>

class Commands;
class NavTree;
class QTreeWidgetItem;
class TreePanel;

// The trees of live news and of corporate events. Their nodes open one window, which shows what the database
// has or, online, pages of the network.
class LiveTrees : public QObject
{
    Q_OBJECT

public:
    LiveTrees(Desk& desk, Commands& commands, TreePanel& trees, QObject* parent = nullptr);

    bool showTree(const QString& module); // online, with its first node open; false: there is no such tree

private:
    void openNews(const QTreeWidgetItem* node, const QVariantMap& options = {});
    void openChosenNews(const QVariantMap& options);
    void openEvents(const QTreeWidgetItem* node, const QVariantMap& options = {});
    void openChosenEvents(const QVariantMap& options);
    void view(bool online);

    Desk& m_desk;
    TreePanel& m_trees;
    NavTree& m_news;
    NavTree& m_events;
};

// Categories of live news, with their tables and addresses.
void makeZelvarTree(NavTree& tree);
// Below the announcements stand the companies that have some.
void LoadCorporateActionTree(NavTree& tree);

// What the companies of an entry of the company list have announced; without an entry, all companies.
ScreenResult openCorporateEvents(const Selection& entry, Desk& desk, const QString& kind = "Live",
                                 const QVariantMap& options = {});
