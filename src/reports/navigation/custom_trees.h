#pragma once

#include <QStringList>

class NavTree;

// The trees that the user has put together from screens of the system tree.
struct TreeNames
{
    QStringList all;           // "System" first, then the user's own
    QString chosen = "System"; // the one that the user starts with
};
TreeNames GetDefaultTree();

// Fills a tree with the user's own one of that name. Without such a tree only the root is there.
void OpenCustTree(const QString& treeName, NavTree& tree);
