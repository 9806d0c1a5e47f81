#include "shell/settings/shortcuts/shortcuts_page.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "shell/commands/commands.h"
#include "shell/commands/shortcut_text.h"
#include "ui_shortcuts_page.h"

ShortcutsPage::ShortcutsPage(Commands& commands, QWidget* parent)
    : SettingsPage(parent), ui(std::make_unique<Ui::ShortcutsPage>()), m_commands(commands)
{
    ui->setupUi(this);
    mainButton = ui->btnAssign;
    connect(ui->lbCategories, &QListWidget::currentRowChanged, this, &ShortcutsPage::showCommands);
    connect(ui->lbCommands, &QListWidget::currentRowChanged, this, &ShortcutsPage::showCommand);
    connect(ui->edNewShortcut, &QLineEdit::textChanged, this, &ShortcutsPage::keyPressed);
    connect(ui->lbCurrentKeys, &QListWidget::itemSelectionChanged, this,
            [this] { ui->btnRemove->setEnabled(!ui->lbCurrentKeys->selectedItems().isEmpty()); });
    connectGuarded(ui->btnAssign, &QPushButton::clicked, this, &ShortcutsPage::assign);
    connectGuarded(ui->btnRemove, &QPushButton::clicked, this, &ShortcutsPage::remove);
    connectGuarded(ui->btnDone, &QPushButton::clicked, this, &ShortcutsPage::SaveKeyMap);
    connect(ui->btnCancel, &QPushButton::clicked, this, &SettingsPage::finished);

    QStringList categories;
    for (const QAction* command : m_commands.ActionList1())
        categories << command->data().toString();
    categories.removeDuplicates();
    categories.sort();
    ui->lbCategories->addItems(categories);
    ui->lbCategories->setCurrentRow(0);
}

ShortcutsPage::~ShortcutsPage() = default;

void ShortcutsPage::showCommands()
{
    ui->lbCommands->clear();
    const QString category = ui->lbCategories->currentItem()->text();
    for (const QAction* command : m_commands.ActionList1()) {
        if (command->data().toString() != category)
            continue;
        auto* entry = new QListWidgetItem(command->text(), ui->lbCommands);
        entry->setData(Qt::UserRole, command->objectName());
    }
    showCommand();
}

void ShortcutsPage::showCommand()
{
    ui->edNewShortcut->clear();
    ui->lbCurrentKeys->clear();
    const QAction* command = SelectedAction();
    ui->lblDescription->setText(command ? command->toolTip() : QString());
    if (command && !command->shortcut().isEmpty())
        ui->lbCurrentKeys->addItem(ShortCutToText(command->shortcut()));
}

QAction* ShortcutsPage::SelectedAction() const
{
    const QListWidgetItem* entry = ui->lbCommands->currentItem();
    return entry ? m_commands.action(entry->data(Qt::UserRole).toString()) : nullptr;
}

void ShortcutsPage::keyPressed(const QString& text)
{
    ui->btnAssign->setEnabled(!text.isEmpty());
    const QAction* command = m_commands.commandOf(TextToShortCut(text));
    const QString name = command ? QString(command->text()).remove('&') : "[Unassigned]";
    ui->lblAssignedTo->setText(text.isEmpty() ? QString() : "Currently assigned to: " + name);
}

void ShortcutsPage::assign()
{
    const QString text = ui->edNewShortcut->text();
    QAction* command = SelectedAction();
    if (!command) {
        Messages::show("Please Select Key in Command Box.", {}, Messages::Warning);
        ui->lbCommands->setFocus();
    } else if (m_commands.commandOf(TextToShortCut(text))) {
        Messages::show("ShortcutKey already assigned", {}, Messages::Warning);
        ui->edNewShortcut->setFocus();
    } else {
        command->setShortcut(TextToShortCut(text));
        showCommand();
    }
}

void ShortcutsPage::remove()
{
    if (QAction* command = SelectedAction()) {
        command->setShortcut({});
        showCommand();
    }
}

void ShortcutsPage::SaveKeyMap()
{
    if (ui->lbCurrentKeys->count() == 0) {
        Messages::show("Current Key empty. Please apply shortcut.", {}, Messages::Warning);
        return;
    }
    g_Session.settings.hotKey = m_commands.keyMap();
    g_Connection->ExecSQL("UPDATE USERMAS SET HOTKEY = ? WHERE USERID = ?",
                          {g_Session.settings.hotKey, g_UserId});
    emit finished();
}
