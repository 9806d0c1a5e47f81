#pragma once

#include <QDialog>

class QTabWidget;
class SettingsPage;
class TMainForm;

// What users may set for themselves. It frees itself when it closes.
class TFrmSetting : public QDialog
{
    Q_OBJECT

public:
    explicit TFrmSetting(TMainForm& mainForm);
    void reject() override;

private:
    void addPage(SettingsPage* page, const QString& title);

    QTabWidget* const PageControl1;
};
