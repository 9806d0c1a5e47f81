#pragma once

#include "reports/desk.h"

#include <QObject>

class CompanySelector;
class NavTree;
class QTreeWidgetItem;
class TreePanel;

// What follows when the user has chosen a company or group in the list: the screen that he is on opens for
// it; from a folder on, the overview. A balance sheet of a company is followed by that of an industry; where
// there is no such screen, the first one of the kind opens.
class ChosenCompany : public QObject
{
    Q_OBJECT

public:
    ChosenCompany(Desk& desk, CompanySelector& selector, TreePanel& trees, QObject* parent);

    void open(const Selection& chosen);

signals:
    void packageTabWanted(); // the tree of the package has to be in front
    void nothingOpened();    // the program has no screen for it

private:
    void enableNodes(const Selection& selected);
    bool openTemplate(const Selection& chosen);
    bool openEvents(const Selection& chosen);
    QTreeWidgetItem* screenFor(const QString& module) const;

    Desk& m_desk;
    TreePanel& m_trees;
};

// The user's peer sets with this company, as nodes of the tree; without a company all of them.
void UpdatePeerset(NavTree& tree, const QString& companyCode = {});
