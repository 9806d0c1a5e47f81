#pragma once

#include <QWidget>

class QPushButton;

// One page of the settings.
class SettingsPage : public QWidget
{
    Q_OBJECT

public:
    using QWidget::QWidget;

    QPushButton* mainButton = nullptr;       // pressed by Enter
    virtual bool mayClose() { return true; } // asks where something unsaved would go

signals:
    void finished(); // the dialog may close
};
