#include "platform/controls/date_picker.h"

#include <QCalendarWidget>
#include <QWheelEvent>

DatePicker::DatePicker(QWidget* parent) : QDateEdit(parent), m_settled(date())
{
    setLocale(QLocale::c());
    setDisplayFormat("dd/MM/yyyy");
    setCalendarPopup(true);
    setKeyboardTracking(false);
    connect(this, &QDateEdit::editingFinished, this, &DatePicker::settle);
}

void DatePicker::setLimits(const QDate& first, const QDate& last)
{
    clearMinimumDate();
    clearMaximumDate();
    if (first.isValid())
        setMinimumDate(first);
    if (last.isValid())
        setMaximumDate(last);
    m_settled = date();
}

void DatePicker::setDate(const QDate& date)
{
    QDateEdit::setDate(date);
    m_settled = this->date();
}

void DatePicker::mousePressEvent(QMouseEvent* event)
{
    // The calendar is made when it is first needed: it takes longer than a whole report window.
    if (!m_calendar) {
        m_calendar = calendarWidget();
        connect(m_calendar, &QCalendarWidget::clicked, this, &DatePicker::settle, Qt::QueuedConnection);
        connect(m_calendar, &QCalendarWidget::activated, this, &DatePicker::settle, Qt::QueuedConnection);
    }
    QDateEdit::mousePressEvent(event);
}

void DatePicker::wheelEvent(QWheelEvent* event)
{
    event->ignore();
}

void DatePicker::settle()
{
    if (date() == m_settled)
        return;
    m_settled = date();
    emit chosen(m_settled);
}
