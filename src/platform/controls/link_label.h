#pragma once

#include <QLabel>

// A text that is clicked, with a hand as cursor. It shows its text as written, "&" and "<" included.
class LinkLabel : public QLabel
{
    Q_OBJECT

public:
    explicit LinkLabel(const QString& text = {}, QWidget* parent = nullptr);
    explicit LinkLabel(QWidget* parent) : LinkLabel(QString(), parent) {} // as forms make it

signals:
    void clicked();

protected:
    void mouseReleaseEvent(QMouseEvent* event) override;
};
