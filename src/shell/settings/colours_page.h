#pragma once

#include "shell/settings/settings_page.h"

#include <memory>

namespace Ui {
class ColoursPage;
}

// The colour schemes, each with a sample of a statement painted in it.
class ColoursPage : public SettingsPage
{
    Q_OBJECT

public:
    explicit ColoursPage(QWidget* parent = nullptr);
    ~ColoursPage() override;

private:
    void showSample();
    void apply();

    std::unique_ptr<Ui::ColoursPage> ui;
};
