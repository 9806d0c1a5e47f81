#pragma once

#include <QString>

class NavTree;
class QTreeWidgetItem;

// A tree for saving or printing many screens at once lists only those that can be, and some more nodes.
enum class SaveOption { None, Excel, Print };

// Fills a tree anew: with "System" from the tables of modules and screens, else with the user's own tree of
// that name.
void MakeTree(const QString& treeName, NavTree& tree, SaveOption option = SaveOption::None);

// The branches of all modules, or of one ("Company"), below root; without a root, at the top.
void LoadSysTree(QTreeWidgetItem* root, NavTree& tree, const QString& module = {},
                 SaveOption option = SaveOption::None);
void LoadBulletinNodes(QTreeWidgetItem* root, NavTree& tree); // corporate actions and fact sheets
void LoadCustomisedScreen(NavTree& tree);

void loadTreePictures(NavTree& tree); // those that the numbers of NodePicture stand for
void setEntireTreeImage(NavTree& tree);
void setSystemNodeImage(NavTree& tree, QTreeWidgetItem* node);
