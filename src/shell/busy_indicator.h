#pragma once

#include <QBasicTimer>
#include <QWidget>

// A ring at the end of the tool bar that turns while the program works.
class BusyIndicator : public QWidget
{
    Q_OBJECT

public:
    explicit BusyIndicator(QWidget* parent = nullptr);
    ~BusyIndicator() override;

    QSize sizeHint() const override { return {26, 26}; }

protected:
    void paintEvent(QPaintEvent* event) override;
    void timerEvent(QTimerEvent* event) override;

private:
    void setBusy(bool busy);

    QBasicTimer m_timer;
    int m_angle = 90;
};
