#include "shell/commands/user_commands.h"

#include "shell/commands/commands.h"
#include "shell/main_form.h"
#include "shell/settings/frm_setting.h"
#include "shell/users/change_password.h"
#include "shell/users/frm_administrator.h"
#include "shell/users/user_log.h"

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
    on("Settings1", [](TMainForm& form) { showSettings(form, true); });
    on("TlBtntools", [](TMainForm& form) { showSettings(form, false); });
}
