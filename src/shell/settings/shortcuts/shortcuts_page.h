#pragma once

#include "shell/settings/settings_page.h"

#include <memory>

class Commands;
namespace Ui {
class ShortcutsPage;
}

// The keys of commands. A change holds at once, and for good after "Done".
class ShortcutsPage : public SettingsPage
{
    Q_OBJECT

public:
    explicit ShortcutsPage(Commands& commands, QWidget* parent = nullptr);
    ~ShortcutsPage() override;

private:
    void showCommands();
    void showCommand();
    void keyPressed(const QString& text);
    QAction* SelectedAction() const; // null: none
    void assign();
    void remove();
    void SaveKeyMap();

    std::unique_ptr<Ui::ShortcutsPage> ui;
    Commands& m_commands;
};
