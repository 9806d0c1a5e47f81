#pragma once

#include <QDateEdit>

// A date between two limits. chosen() comes when the user has picked a day or finished typing one, not while
// typing.
class DatePicker : public QDateEdit
{
    Q_OBJECT

public:
    explicit DatePicker(QWidget* parent = nullptr);

    // An invalid date means no limit on that side. A date outside the limits moves to the nearer one.
    void setLimits(const QDate& first, const QDate& last);
    void setDate(const QDate& date);

signals:
    void chosen(const QDate& date);

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    void settle();

    QCalendarWidget* m_calendar = nullptr;
    QDate m_settled; // as last set or reported
};
