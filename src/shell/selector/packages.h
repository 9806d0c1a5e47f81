#pragma once

#include "reports/desk.h"

#include <QObject>

class Commands;
class CompanySelector;
class NavTree;
class SectorTree;
class TreePanel;
class QTreeWidgetItem;

// The packages of the program: companies, news archive, transfer pricer, commodities and sectors. Each has
// its own kinds in the company list and its own tree behind a tab, filled when it is first shown.
class Packages : public QObject
{
    Q_OBJECT

public:
    Packages(Desk& desk, Commands& commands, CompanySelector& selector, TreePanel& trees, SectorTree& sectors,
             QObject* parent);

    void show(const QString& packageId);
    void ShowTabSheet(); // the tab of the current package
    SectorTree& sectors() const { return m_sectors; }

private:
    void markButton(); // of the current package
    bool showLastWindow();
    void openNewsArchive();
    void openNode(const QTreeWidgetItem* node);
    void fillTree(); // of the current package, with what the data have now

    Desk& m_desk;
    Commands& m_commands;
    CompanySelector& m_selector;
    TreePanel& m_trees;
    SectorTree& m_sectors;
    QHash<QString, Selection> m_chosen; // what each package was left with
};
