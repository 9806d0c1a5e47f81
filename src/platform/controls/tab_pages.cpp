#include "platform/controls/tab_pages.h"

#include <QPainter>
#include <QScopedValueRollback>
#include <QTabBar>

class TabPages::Tabs : public QTabBar
{
public:
    using QTabBar::QTabBar;

    bool rail = false;

protected:
    bool event(QEvent* event) override
    {
        const bool input = event->type() == QEvent::MouseButtonPress ||
                           event->type() == QEvent::MouseButtonRelease || event->type() == QEvent::KeyPress ||
                           event->type() == QEvent::Shortcut;
        auto* pages = qobject_cast<TabPages*>(parent());
        if (!input || !pages)
            return QTabBar::event(event);
        const QScopedValueRollback byUser(pages->m_byUser, true);
        return QTabBar::event(event);
    }
    void wheelEvent(QWheelEvent* event) override { event->ignore(); }

    QSize tabSizeHint(int index) const override
    {
        if (!rail)
            return QTabBar::tabSizeHint(index);
        int width = fontMetrics().averageCharWidth() * 12;
        for (int tab = 0; tab < count(); ++tab) { // also of hidden ones, or the column would jump with them
            for (const QString& word : tabText(tab).split(' '))
                width = std::max(width, fontMetrics().horizontalAdvance(word) + 2 * gap);
        }
        const QRect text = fontMetrics().boundingRect(
            0, 0, width - gap, 1000, Qt::AlignHCenter | Qt::TextWordWrap, tabText(index).trimmed());
        return {width, iconSize().height() + text.height() + 3 * gap};
    }
    QSize minimumTabSizeHint(int index) const override
    {
        return rail ? tabSizeHint(index) : QTabBar::minimumTabSizeHint(index);
    }
    void paintEvent(QPaintEvent* event) override
    {
        if (!rail) {
            QTabBar::paintEvent(event);
            return;
        }
        QPainter painter(this);
        for (int index = 0; index < count(); ++index) {
            if (isTabVisible(index))
                paintTab(painter, index);
        }
    }

private:
    static constexpr int gap = 6;

    void paintTab(QPainter& painter, int index) const
    {
        const QRect tab = tabRect(index);
        const bool enabled = isTabEnabled(index);
        const bool current = index == currentIndex();
        const QColor accent = palette().color(QPalette::Active, QPalette::Highlight);
        if (current || (enabled && tab.contains(mapFromGlobal(QCursor::pos())))) {
            QColor tint = accent;
            tint.setAlphaF(current ? 0.13f : 0.06f);
            painter.fillRect(tab, tint);
        }
        if (current)
            painter.fillRect(QRect(tab.topLeft(), QSize(3, tab.height())), accent);
        if (current && hasFocus()) {
            painter.setPen(accent);
            painter.drawRect(tab.adjusted(0, 0, -1, -1));
        }
        const QSize size = iconSize();
        tabIcon(index).paint(&painter, tab.x() + (tab.width() - size.width()) / 2, tab.y() + gap,
                             size.width(), size.height(), Qt::AlignCenter,
                             enabled ? QIcon::Normal : QIcon::Disabled);
        const QColor marked = tabTextColor(index);
        painter.setPen(!enabled           ? palette().color(QPalette::Disabled, QPalette::Text)
                       : marked.isValid() ? marked
                                          : palette().color(current ? QPalette::Text : QPalette::Shadow));
        painter.drawText(tab.adjusted(gap / 2, size.height() + 2 * gap - 2, -gap / 2, 0),
                         Qt::AlignHCenter | Qt::TextWordWrap, tabText(index).trimmed());
    }
};

TabPages::TabPages(QWidget* parent) : QTabWidget(parent)
{
    setTabBar(new Tabs(this));
    connect(this, &QTabWidget::currentChanged, this, &TabPages::changed);
}

void TabPages::setRail(bool on)
{
    static_cast<Tabs*>(tabBar())->rail = on;
    setTabPosition(on ? West : North);
    tabBar()->setIconSize(on ? QSize(20, 20) : QSize(16, 16));
    tabBar()->setMouseTracking(on);
}

int TabPages::indexOfText(const QString& text) const
{
    for (int i = 0; i < count(); ++i) {
        if (tabText(i).compare(text, Qt::CaseInsensitive) == 0)
            return i;
    }
    return -1;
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
