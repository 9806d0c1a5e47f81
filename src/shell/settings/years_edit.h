#pragma once

#include <QAbstractSpinBox>

// A number of years, 1 to 15, stepped with arrows. Whatever is typed stays, so that saving can complain.
class YearsEdit : public QAbstractSpinBox
{
    Q_OBJECT

public:
    explicit YearsEdit(QWidget* parent = nullptr);

    void setYears(int years);
    int years() const; // 0: no such number

    void stepBy(int steps) override;

protected:
    StepEnabled stepEnabled() const override;
};
