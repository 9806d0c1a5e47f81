#pragma once

#include <QMdiArea>
#include <QPointer>

#include <functional>

// The place of the report windows. They are either all maximised, each behind a tab above the area, or free
// to be moved, tiled and minimised; maximising or restoring one switches between the two. The frame's title
// and menu bar are left alone. Windows are named by their contents: the widget passed to add(). Its property
// "tabText" holds the lines of its tab, which are cut where room is short; without one, that is its title.
class MdiArea : public QMdiArea
{
    Q_OBJECT

public:
    enum Order { ByCreation, ByStacking, ByFocus }; // the last two: front or latest first

    explicit MdiArea(QWidget* parent = nullptr);

    void add(QWidget* window); // maximised and in front; closing frees it if it is set to be deleted on close
    QList<QWidget*> windows(Order order = ByStacking) const;
    QWidget* activeWindow() const; // also while a dialog or another program has the focus
    bool isMaximised() const { return viewMode() == TabbedView; }

    void bringToFront(QWidget* window); // a minimised one is restored
    void sendToBack(QWidget* window);
    void maximise(QWidget* window);
    void restore(QWidget* window); // to its normal size
    void minimise(QWidget* window);

    void step(int delta); // to the window created before (-1) or after (+1) the active one; stops at the ends
    void cascade();
    void tileHorizontally(); // one above the other
    void tileVertically();   // side by side
    void arrange();          // minimised windows along the lower edge
    void minimiseAll();
    void restoreAll();
    // Shown while there is no window: what to do next.
    void setEmptyText(const QString& text) { m_emptyText = text; }

    bool closeAll(); // false when a window refused; the others are closed all the same

    QSize sizeHint() const override { return {800, 600}; } // Qt's asks every window

signals:
    void activated(QWidget* window);
    void lastClosed();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    QMdiSubWindow* frameOf(const QWidget* window) const;
    void frameActivated(QMdiSubWindow* frame);
    void windowGone();
    void release(); // from tabs to free windows
    void nameTab(const QMdiSubWindow* frame);
    void fitTabs(); // after their number or the width has changed
    void tile(bool sideBySide);
    void changeAll(Order order, const std::function<void(QWidget*)>& change);

    QPointer<QWidget> m_active;
    QString m_emptyText;
    int m_tabTextWidth = 0;
    bool m_isChanging = false; // between tabs and free windows
    bool m_isChangingAll = false;
};
