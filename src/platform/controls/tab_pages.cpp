#include "platform/controls/tab_pages.h"

#include <QScopedValueRollback>
#include <QTabBar>

class TabPages::Tabs : public QTabBar
{
public:
    using QTabBar::QTabBar;

protected:
    bool event(QEvent* event) override
    {
        const bool input =
            event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonRelease ||
            event->type() == QEvent::KeyPress || event->type() == QEvent::Shortcut;
        auto* pages = qobject_cast<TabPages*>(parent());
        if (!input || !pages)
            return QTabBar::event(event);
        const QScopedValueRollback byUser(pages->m_byUser, true);
        return QTabBar::event(event);
    }
    void wheelEvent(QWheelEvent* event) override { event->ignore(); }
};

TabPages::TabPages(QWidget* parent) : QTabWidget(parent)
{
    setTabBar(new Tabs(this));
    connect(this, &QTabWidget::currentChanged, this, &TabPages::changed);
}

int TabPages::indexOfText(const QString& text) const
{
    for (int i = 0; i < count(); ++i) {
        if (tabText(i).compare(text, Qt::CaseInsensitive) == 0)
            return i;
    }
    return -1;
}

void TabPages::setHighlighted(int index, bool on)
{
    tabBar()->setTabTextColor(index, on ? palette().color(QPalette::Link) : QColor());
}

bool TabPages::isHighlighted(int index) const
{
    return tabBar()->tabTextColor(index).isValid();
}

void TabPages::keyPressEvent(QKeyEvent* event)
{
    const QScopedValueRollback byUser(m_byUser, true);
    QTabWidget::keyPressEvent(event);
}

void TabPages::changed(int index)
{
    if (!m_byUser || index < 0)
        return;
    // What the handler itself changes is no choice of the user.
    const QScopedValueRollback byUser(m_byUser, false);
    emit chosen(index);
}
