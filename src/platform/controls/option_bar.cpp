#include "platform/controls/option_bar.h"

#include "platform/controls/flow_layout.h"

#include <QKeyEvent>
#include <QLabel>
#include <QLoggingCategory>

OptionBar::OptionBar(QWidget* parent) : QWidget(parent), m_controls(new FlowLayout(this))
{
    m_controls->setContentsMargins(6, 3, 6, 3);
    hide();
}

QLabel* OptionBar::addLabel(const QString& name, const QString& text)
{
    return add(name, new QLabel(text));
}

void OptionBar::insert(QWidget* control)
{
    control->setParent(this);
    control->hide();
    m_all << control;
}

void OptionBar::showControls(const QStringList& names)
{
    QList<QWidget*> wanted;
    for (const QString& name : names) {
        if (QWidget* found = control(name))
            wanted << found;
        else
            qWarning(QLoggingCategory("quorindale.controls")) << "option bar has no control" << name;
    }
    for (QWidget* old : std::as_const(m_shown)) {
        m_controls->removeWidget(old);
        if (!wanted.contains(old))
            old->hide();
    }
    m_shown = wanted;
    QWidget* before = nullptr;
    for (QWidget* shown : std::as_const(m_shown)) {
        m_controls->addWidget(shown);
        shown->show();
        if (shown->focusPolicy() == Qt::NoFocus)
            continue;
        if (before)
            setTabOrder(before, shown);
        before = shown;
    }
    setVisible(!m_shown.isEmpty());
}

QStringList OptionBar::shownControls() const
{
    QStringList names;
    for (const QWidget* shown : m_shown)
        names << shown->objectName();
    return names;
}

QWidget* OptionBar::control(const QString& name) const
{
    for (QWidget* control : m_all) {
        if (control->objectName().compare(name, Qt::CaseInsensitive) == 0)
            return control;
    }
    return nullptr;
}

void OptionBar::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
        emit entered();
    else
        QWidget::keyPressEvent(event);
}
