#pragma once

#include <QObject>

class Desk;
class NavTree;

// The tree of the "Custom Screener" tab: classes of predefined queries. A class opens their window.
class QueryClassTree : public QObject
{
    Q_OBJECT

public:
    static constexpr const char* Routine = "TfrmPreDefQueries.TvClassificationClick"; // opens a class

    QueryClassTree(Desk& desk, NavTree& tree, QObject* parent = nullptr);

    void FillCustomScreenerTree(); // the first time only

private:
    NavTree& m_tree;
};
