#pragma once

#include <QWidget>

class TabPages;
class TProfGrid;

// A page with one output of a window that runs things again and again. It stands behind a tab among the
// others.
class TCustomTabsheet : public QWidget
{
    Q_OBJECT

public:
    // Comes to the front. The grid is one that makeGrid() of the window made.
    TCustomTabsheet(TabPages& pages, TProfGrid* grid, const QString& caption);

    TProfGrid* const Grid;

    QString caption() const { return m_caption; } // of the tab, and the header in print
    void setCaption(const QString& caption);

private:
    TabPages& m_pages;
    QString m_caption;
};
