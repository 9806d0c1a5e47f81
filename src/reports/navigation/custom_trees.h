#pragma once

#include <QStringList>

#include <memory>

class NavTree;
class QTreeWidgetItem;

// The trees that the user has put together from screens of the system tree.
struct TreeNames
{
    QStringList all;           // "System" first, then the user's own
    QString chosen = "System"; // the one that the user starts with
};
TreeNames GetDefaultTree();

// Fills a tree with the user's own one of that name. Without such a tree only the root is there.
void OpenCustTree(const QString& treeName, NavTree& tree);

// The stored nodes alone: a root that holds "Company", "Industry" and "House", or those of them that there
// are.
std::unique_ptr<QTreeWidgetItem> readCustTree(const QString& treeName);

// Keeps the nodes below company, industry and house as the user's tree of that name, in place of an older
// one. Empty when done, else why not, for the user; throws when the database refuses. The older one is still
// there then.
[[nodiscard]] QString saveCustTree(const QString& treeName, bool isDefault, const QTreeWidgetItem& company,
                                   const QTreeWidgetItem& industry, const QTreeWidgetItem& house);
void deleteCustTree(const QString& treeName);
