#include "platform/controls/flow_layout.h"

#include <QLabel>

namespace {

constexpr int betweenLines = 4;

struct Placed
{
    QLayoutItem* item;
    QRect place;
};

int widthOf(const QList<QLayoutItem*>& group, int spacing)
{
    int width = -spacing;
    for (const QLayoutItem* item : group)
        width += item->sizeHint().width() + spacing;
    return width;
}

} // namespace

FlowLayout::FlowLayout(QWidget* parent, int spacing) : QLayout(parent)
{
    setSpacing(spacing);
}

FlowLayout::~FlowLayout()
{
    qDeleteAll(m_items);
}

QLayoutItem* FlowLayout::takeAt(int index)
{
    return index >= 0 && index < m_items.size() ? m_items.takeAt(index) : nullptr;
}

void FlowLayout::setGeometry(const QRect& rect)
{
    QLayout::setGeometry(rect);
    place(rect, true);
}

QList<QList<QLayoutItem*>> FlowLayout::groups() const
{
    QList<QList<QLayoutItem*>> groups;
    bool afterLabel = false;
    for (QLayoutItem* item : m_items) {
        if (item->isEmpty())
            continue;
        const bool isLabel = qobject_cast<QLabel*>(item->widget());
        if (!afterLabel || isLabel)
            groups.append(QList<QLayoutItem*>());
        groups.last() << item;
        afterLabel = isLabel;
    }
    return groups;
}

int FlowLayout::place(const QRect& rect, bool move) const
{
    const QRect area = rect.marginsRemoved(contentsMargins());
    QList<Placed> line;
    int x = area.left();
    int y = area.top();
    const auto endLine = [&] {
        int height = 0;
        for (const Placed& each : line)
            height = std::max(height, each.place.height());
        for (Placed& each : line) {
            each.place.setHeight(height); // the item stands in the middle of it
            if (move)
                each.item->setGeometry(each.place);
        }
        y += height;
        line.clear();
        x = area.left();
    };
    for (const QList<QLayoutItem*>& group : groups()) {
        if (!line.isEmpty() && x + widthOf(group, spacing()) > area.left() + area.width()) {
            endLine();
            y += betweenLines;
        }
        for (QLayoutItem* item : group) {
            QSize size = item->sizeHint();
            const int room = std::max(area.left() + area.width() - x, item->minimumSize().width());
            if (size.width() > room) {
                size.setWidth(room);
                if (item->hasHeightForWidth())
                    size.setHeight(item->heightForWidth(room));
            }
            line << Placed{item, QRect(QPoint(x, y), size)};
            x += size.width() + spacing();
        }
    }
    endLine();
    return y - rect.top() + contentsMargins().bottom();
}

QSize FlowLayout::sizeHint() const
{
    QSize size(-spacing(), 0);
    for (const QLayoutItem* item : m_items) {
        if (item->isEmpty())
            continue;
        size.rwidth() += item->sizeHint().width() + spacing();
        size.setHeight(std::max(size.height(), item->sizeHint().height()));
    }
    const QMargins margins = contentsMargins();
    return size.expandedTo({0, 0}) +
           QSize(margins.left() + margins.right(), margins.top() + margins.bottom());
}

QSize FlowLayout::minimumSize() const
{
    QSize size;
    for (const QList<QLayoutItem*>& group : groups()) {
        int width = -spacing();
        for (const QLayoutItem* item : group) {
            width += item->minimumSize().width() + spacing();
            size.setHeight(std::max(size.height(), item->minimumSize().height()));
        }
        size.setWidth(std::max(size.width(), width));
    }
    const QMargins margins = contentsMargins();
    return size + QSize(margins.left() + margins.right(), margins.top() + margins.bottom());
}
