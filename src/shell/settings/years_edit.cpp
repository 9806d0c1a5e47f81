#include "shell/settings/years_edit.h"

#include <QLineEdit>

namespace {

constexpr int most = 15;

}

YearsEdit::YearsEdit(QWidget* parent) : QAbstractSpinBox(parent)
{
    lineEdit()->setMaxLength(2);
}

void YearsEdit::setYears(int years)
{
    lineEdit()->setText(QString::number(years));
}

int YearsEdit::years() const
{
    const int years = text().trimmed().toInt();
    return years >= 1 && years <= most ? years : 0;
}

void YearsEdit::stepBy(int steps)
{
    const int next = text().toInt() + steps;
    setYears(!wrapping() ? std::clamp(next, 1, most) : next > most ? 1 : next < 1 ? most : next);
    selectAll();
}

QAbstractSpinBox::StepEnabled YearsEdit::stepEnabled() const
{
    const int now = text().toInt();
    return (now < most || wrapping() ? StepUpEnabled : StepNone) |
           (now > 1 || wrapping() ? StepDownEnabled : StepNone);
}
