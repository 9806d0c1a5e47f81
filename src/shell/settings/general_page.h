#pragma once

#include "shell/settings/settings_page.h"

#include <memory>

namespace Ui {
class GeneralPage;
}

// How the user wants figures shown, what reports are saved for, and whether the program may go online.
class GeneralPage : public SettingsPage
{
    Q_OBJECT

public:
    explicit GeneralPage(QWidget* parent = nullptr);
    ~GeneralPage() override;

private:
    void fill();
    void fillFirstTabs();
    void save();
    void saveForTheUser();
    void saveForTheInstallation();

    std::unique_ptr<Ui::GeneralPage> ui;
};
