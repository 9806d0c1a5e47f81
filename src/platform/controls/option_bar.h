#pragma once

#include <QWidget>

class QHBoxLayout;
class QLabel;

// One line of controls of which it shows just those that are named, in the order of the names.
class OptionBar : public QWidget
{
    Q_OBJECT

public:
    explicit OptionBar(QWidget* parent = nullptr);

    template <class Control>
    Control* add(const QString& name, Control* control)
    {
        control->setObjectName(name);
        insert(control);
        return control;
    }
    QLabel* addLabel(const QString& name, const QString& text);
    void addAtEnd(QWidget* control); // stays at the right end, shown or hidden by its owner

    void showControls(const QStringList& names); // without regard to case; none: the bar disappears
    QStringList shownControls() const;
    QWidget* control(const QString& name) const; // null: no such control

private:
    void insert(QWidget* control);

    QHBoxLayout* m_controls;
    QHBoxLayout* m_end;
    QList<QWidget*> m_all;
    QList<QWidget*> m_shown;
};
