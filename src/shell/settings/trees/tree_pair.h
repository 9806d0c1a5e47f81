#pragma once

#include <QWidget>

class NavTree;
class QTreeWidgetItem;

// One branch of the system tree beside the user's own: screens are copied to the right, and arranged there.
class TreePair : public QWidget
{
    Q_OBJECT

public:
    explicit TreePair(const QString& module, QWidget* parent = nullptr); // "Company", "Industry" or "House"

    void loadSystemTree();
    NavTree& own() const { return *m_own; }

signals:
    void clearAllWanted();

private:
    void layOut();
    void addCommands();
    void copySelected();
    void addCopy(const QTreeWidgetItem* node);
    QTreeWidgetItem* addGroup(const QString& caption);
    void addNewGroup();
    void moveToGroup();
    void moveSelected(bool up);

    const QString m_module;
    NavTree* const m_system;
    NavTree* const m_own;
};
