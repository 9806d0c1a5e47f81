#include "platform/controls/tick_box.h"

#include <QAbstractItemView>
#include <QApplication>
#include <QMouseEvent>
#include <QStyleOptionViewItem>

namespace {

class SingleClicks : public QObject
{
public:
    explicit SingleClicks(QAbstractItemView& view) : QObject(&view), m_view(view)
    {
        view.viewport()->installEventFilter(this);
    }

private:
    bool eventFilter(QObject* viewport, QEvent* event) override
    {
        if (event->type() != QEvent::MouseButtonDblClick)
            return false;
        const auto* mouse = static_cast<QMouseEvent*>(event);
        const QPoint place = mouse->position().toPoint();
        if (!tickBoxOf(m_view, m_view.indexAt(place)).contains(place))
            return false;
        QMouseEvent press(QEvent::MouseButtonPress, mouse->position(), mouse->globalPosition(),
                          mouse->button(), mouse->buttons(), mouse->modifiers());
        QApplication::sendEvent(viewport, &press);
        return true;
    }

    QAbstractItemView& m_view;
};

} // namespace

QRect tickBoxOf(const QAbstractItemView& view, const QModelIndex& entry)
{
    if (entry.data(Qt::CheckStateRole).isNull())
        return {};
    QStyleOptionViewItem option;
    option.initFrom(&view);
    option.widget = &view;
    option.rect = view.visualRect(entry);
    option.features = QStyleOptionViewItem::HasCheckIndicator;
    return view.style()->subElementRect(QStyle::SE_ItemViewItemCheckIndicator, &option, &view);
}

void clickBoxesSingly(QAbstractItemView& view)
{
    new SingleClicks(view);
}
