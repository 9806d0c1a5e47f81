#pragma once

#include "core/groups/peersets.h"

#include <QDialog>

class Desk;
class QListWidget;

// Companies that can be kept as a peer set: those that the user has gathered, or what a screen has found. A
// double click chooses one.
class TfrmActiveset : public QDialog
{
    Q_OBJECT

public:
    TfrmActiveset(Desk& desk, QWidget* parent); // the active set, which the user can thin out here
    // Others, under a title of their own. They can be queried too.
    TfrmActiveset(Desk& desk, const QString& title, const PeersetCompanies& companies, QWidget* parent);

signals:
    void chosen(const QString& name, const QString& code);
    void queryWanted();

private:
    void build(const QString& title, const QString& heading, bool isActiveSet);
    void removeSelected();
    void fill();

    Desk& m_desk;
    PeersetCompanies m_companies;
    QListWidget* m_list;
};

// Lets the user keep the active set as a peer set. False when he doesn't.
bool saveActiveset(Desk& desk);
