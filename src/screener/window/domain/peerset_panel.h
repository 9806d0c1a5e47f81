#pragma once

#include "core/groups/peersets.h"

#include <QWidget>

class NavTree;
class QLabel;
class QTreeWidgetItem;

// The peer sets of the user and the common ones, to write them into files or to delete them.
class PeersetPanel : public QWidget
{
    Q_OBJECT

public:
    enum class Task { Export, Delete };

    explicit PeersetPanel(QWidget* parent = nullptr);

    void open(Task task);

signals:
    void closed();

private:
    void fill();
    void toggle(QTreeWidgetItem* node);
    QList<std::pair<QString, PeersetOwner>> ticked() const;
    void finish();

    Task m_task = Task::Export;
    QLabel* const m_title;
    NavTree* const TvPeerset;
};
