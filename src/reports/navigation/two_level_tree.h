#pragma once

#include <QString>

class NavTree;

// Fills the tree of a package from its two tables, "TP" or "SECTOR": groups and the screens in them.
void makeTPCTree(NavTree& tree, const QString& rootText, const QString& tablePrefix);
