#pragma once

#include <QWidget>

class FlowLayout;
class QLabel;

// A row of controls of which it shows just those that are named, in the order of the names; in a narrow
// window in several lines. Enter in one of them emits entered().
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
    // The control of that name, made when there is none yet: get<ListCombo>("scbCombo1")
    template <class Control>
    Control* get(const QString& name)
    {
        auto* found = qobject_cast<Control*>(control(name));
        return found ? found : add(name, new Control);
    }
    QLabel* addLabel(const QString& name, const QString& text);

    void showControls(const QStringList& names); // without regard to case; none: the bar disappears
    QStringList shownControls() const;
    QWidget* control(const QString& name) const; // null: no such control

signals:
    void entered();

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    void insert(QWidget* control);

    FlowLayout* const m_controls;
    QList<QWidget*> m_all;
    QList<QWidget*> m_shown;
};
