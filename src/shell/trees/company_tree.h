#pragma once

#include "reports/desk.h"

#include <QObject>

class ListCombo;
class NavTree;
class QTreeWidgetItem;

// The tree of the company tab: "System" or one of the user's own. Its nodes open their screens for what the
// company list shows; the list follows a node that is about another kind of entity.
class CompanyTree : public QObject
{
    Q_OBJECT

public:
    CompanyTree(Desk& desk, NavTree& tree, ListCombo& treeNames, QObject* parent = nullptr);

    void loadDefault();       // fills the list of trees and shows the one that the user starts with
    QString treeName() const; // of the tree shown
    void ownTreeChanged(const QString& name); // saved or deleted
    void TreeView1Change(const QTreeWidgetItem* node);

    // Selects a node, which opens its screen. Only of COMPANY, INDUSTRY and HOUSE.
    void setTreeView(const QString& module, const QString& parent, const QString& node);
    void openFirstScreen(); // the balance sheet, or what a tree of the user's own begins with
    void markScreenOf(const ReportWindow& window); // so that the list reopens it for another company
    void follow(const Selection& entry);           // the company to come back to from industries and houses
    void expandCollapse(const QString& module);    // shows the branch of this module alone

signals:
    void rebuilt();       // the tree has new nodes
    void nothingOpened(); // for the node that was chosen

private:
    void show(const QString& treeName);
    void markFrontScreen();
    void openScreen(const ScreenRequest& request);
    ScreenResult open(ScreenRequest request);
    Selection selectionFor(const QString& module);

    Desk& m_desk;
    NavTree& m_tree;
    ListCombo& m_treeNames;
    Selection m_company{"COMPANY", {}, {}}; // the last one chosen or shown
    bool m_opening = false;
};
