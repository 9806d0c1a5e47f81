#pragma once

#include "reports/screen_request.h"

class QTreeWidgetItem;

// Pictures of the navigation trees by their numbers.
enum NodePicture { ClosedFolder = 0, Leaf = 1, OpenFolder = 3, DisabledNode = 5 };

// What a node of the navigation trees stands for: "MODULE|PARENT|NODE", in some trees with a description and
// a colour behind it. The root of a tree carries its own caption, a group of screens has no PARENT.
void AssignInfo(QTreeWidgetItem* node, const QString& text);
QString GetNodeData(const QTreeWidgetItem* node); // as assigned

// One part ("MODULE", "PARENT", "NODE" or "DESCRIPTION", in any letter case) or, without a name, the whole
// text; in capitals. Empty for the root and for what the text lacks.
QString GetNodeInfo(const QTreeWidgetItem* node, const QString& part = {});

// The peer set that a node stands for, by its name as it is stored; empty for other nodes.
QString peersetOf(const QTreeWidgetItem* node);
QString infoOfPeerset(const QString& name); // data of such a node

// Of no company yet. Without a package, in the one that is shown.
ScreenRequest requestOf(const QTreeWidgetItem* node, const QString& package = {});

bool isFolder(const QTreeWidgetItem* node); // a root, group or folder, also when it is empty
bool isScreen(const QTreeWidgetItem* node); // one that opens: neither disabled nor missing in the program
