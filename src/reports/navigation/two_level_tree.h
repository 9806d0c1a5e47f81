#pragma once

#include <QString>

class NavTree;
class ScreenRegistry;

// Fills the tree of a package from its two tables, "TP" or "SECTOR": groups and the screens in them.
void makeTPCTree(NavTree& tree, const QString& rootText, const QString& tablePrefix);

// Nodes whose screens the program lacks are shown faintly; others no longer.
void muteMissingScreens(NavTree& tree, const ScreenRegistry& screens);
