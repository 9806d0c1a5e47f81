#pragma once

#include <QWidget>

class QPushButton;

// One page of the settings.
class SettingsPage : public QWidget
{
    Q_OBJECT

public:
    using QWidget::QWidget;

    QPushButton* mainButton = nullptr; // pressed by Enter

signals:
    void finished(); // the dialog may close
};
