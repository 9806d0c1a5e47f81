#include "shell/commands/user_commands.h"

#include "core/session/session.h"
#include "platform/system/data_paths.h"
#include "platform/system/own_programs.h"
#include "platform/windows/messages.h"
#include "shell/commands/commands.h"
#include "shell/main_form.h"
#include "shell/settings/frm_setting.h"
#include "shell/users/change_password.h"
#include "shell/users/frm_administrator.h"
#include "shell/users/user_log.h"

#include <QDir>

namespace {

void showSettings(TMainForm& mainForm, bool isModal)
{
    auto* open = mainForm.findChild<TFrmSetting*>();
    TFrmSetting* settings = open ? open : new TFrmSetting(mainForm);
    settings->setModal(isModal);
    settings->show();
    settings->raise();
    settings->activateWindow();
}

// One that comes with the data: in their folder or in the one above.
void startProgram(OwnPrograms& programs, const QString& name, const QStringList& arguments)
{
    const QString folder = QDir::cleanPath(g_DataPath);
    QString file = DataPaths(folder).existing(name);
    if (file.isEmpty())
        file = DataPaths(QFileInfo(folder).path()).existing(name);
    const QString problem = file.isEmpty() ? name + " is missing in " + QDir::toNativeSeparators(folder)
                                           : programs.start(file, arguments, QFileInfo(file).path());
    if (!problem.isEmpty())
        Messages::error(problem);
}

} // namespace

void addUserCommands(TMainForm& mainForm)
{
    Commands& commands = mainForm.commands();
    const auto on = [&](const char* name, auto action) {
        commands.on(name, &mainForm, [&mainForm, action] { action(mainForm); });
    };
    on("mnuNewUser", [](TMainForm& form) { TFrmAdministrator(TFrmAdministrator::Add, &form).exec(); });
    on("mnuEditUser", [](TMainForm& form) { TFrmAdministrator(TFrmAdministrator::Edit, &form).exec(); });
    on("mnuDeleteUser", [](TMainForm& form) { TFrmAdministrator(TFrmAdministrator::Delete, &form).exec(); });
    on("mnuUserView", [](TMainForm& form) { UserLog(UserLog::LoggedInNow, &form).exec(); });
    on("mnuUserLog", [](TMainForm& form) { UserLog(UserLog::Reports, &form).exec(); });
    on("ChangePassword1", [](TMainForm& form) { ChangePassword(&form).exec(); });
    auto* programs = new OwnPrograms(&mainForm);
    on("mnuDTS", [programs](TMainForm&) { startProgram(*programs, "ExpImp.Exe", {g_UserId}); });
    on("mnuUpgrade", [programs](TMainForm&) { startProgram(*programs, "Upgrade.Exe", {}); });
    on("Settings1", [](TMainForm& form) { showSettings(form, true); });
    on("TlBtntools", [](TMainForm& form) { showSettings(form, false); });
}
