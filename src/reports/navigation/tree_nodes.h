#pragma once

#include <QString>

#include <functional>

class NavTree;
class QTreeWidgetItem;
struct ScreenRequest;

// Searches in navigation trees. Positions count all nodes from the top, -1 is none. From 0 on, the root is
// passed over; from any other position on, the search begins behind it.

int SearchNode(const QString& caption, const NavTree& tree, int start = 0);
// From 0 on, the text is a whole part in the middle of the node's data; else any piece of it.
int SearchNodebyNodeInfo(const QString& text, const NavTree& tree, int start = 0);
// How far behind the node at `index` its child with this caption stands.
int SearchChildNode(const QString& caption, const NavTree& tree, int index);

// The first node whose data begins with the parts "MODULE|rest"; none: null.
QTreeWidgetItem* getNode(const QString& module, const QString& rest, const NavTree& tree);
QTreeWidgetItem* nodeOf(const ScreenRequest& screen, const NavTree& tree); // in its folder

// Fills a tree, or a branch of it, anew. Folders that were open stay open, and the selected node stays
// selected, as long as there are such ones again.
void refill(NavTree& tree, const std::function<void()>& fill);
// The same for a tree that tells what the data have: the first time, and once there are other data.
void followData(NavTree& tree, const std::function<void()>& fill);
