#pragma once

#include <QTabWidget>

// Pages behind tabs. Tabs are hidden with setTabVisible(); chosen() tells what the user did and not what code
// did.
class TabPages : public QTabWidget
{
    Q_OBJECT

public:
    explicit TabPages(QWidget* parent = nullptr);

    void setRail(bool on); // tabs in a column at the left, each a picture above its text

    int indexOfText(const QString& text) const; // without regard to case; -1: none

signals:
    void chosen(int index);

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    class Tabs;
    void changed(int index);

    bool m_byUser = false;
};
