#pragma once

#include <QLayout>

// Controls one after the other, in as many lines as the width asks for. A label stays in the line of the
// control after it. What is wider than a line gets one for itself.
class FlowLayout : public QLayout
{
public:
    explicit FlowLayout(QWidget* parent = nullptr, int spacing = 6);
    ~FlowLayout() override;

    void addItem(QLayoutItem* item) override
    {
        m_items << item;
        invalidate();
    }
    int count() const override { return int(m_items.size()); }
    QLayoutItem* itemAt(int index) const override { return m_items.value(index); }
    QLayoutItem* takeAt(int index) override;

    Qt::Orientations expandingDirections() const override { return {}; }
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override { return place(QRect(0, 0, width, 0), false); }
    void setGeometry(const QRect& rect) override;
    QSize sizeHint() const override; // all in one line
    QSize minimumSize() const override;

private:
    QList<QList<QLayoutItem*>> groups() const;     // that stay together
    int place(const QRect& rect, bool move) const; // gives the height

    QList<QLayoutItem*> m_items;
};
