#pragma once

#include <QObject>

class Commands;
class CompanySelector;
class TreePanel;

// The tool buttons beside the company list: they go through its entries and through the screens of the tree,
// and show and switch the kind of entity.
class SelectorButtons : public QObject
{
    Q_OBJECT

public:
    SelectorButtons(Commands& commands, CompanySelector& selector, TreePanel& trees, QObject* parent);

    void setToggleButtons(const QString& module);

private:
    void stepScreen(int delta);

    Commands& m_commands;
    CompanySelector& m_selector;
    TreePanel& m_trees;
};
