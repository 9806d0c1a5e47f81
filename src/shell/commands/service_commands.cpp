#include "shell/commands/service_commands.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "shell/commands/commands.h"
#include "shell/main_form.h"

void addServiceCommands(Commands& commands, TMainForm& form)
{
    constexpr std::pair<const char*, const char*> reports[] = {
        {"ToolButton1", "all"}, {"ToolButton8", "missing"}, {"ToolButton14", "present"}};
    for (const auto& [command, kind] : reports) {
        ScreenRequest request;
        request.options = {{"kind", kind}};
        commands.on(command, &form,
                    [&form, request] { form.present(form.run("DownloadSectorReports", request)); });
    }

    constexpr std::pair<const char*, const char*> pages[] = {
        {"ImgPrices", "IE1"}, {"ImgDerivatives", "IE2"}, {"ImgTrans", "IE3"}};
    const Value given =
        g_Connection->selectValue("SELECT SETTINGS FROM USERMAS WHERE USERID = ?", {g_UserId});
    for (const auto& [command, kind] : pages) {
        const TRecordSet page = g_Connection->select(
            "SELECT TRIM(TCID), ISDEF FROM TPCMAS WHERE TPCEXE = ? AND ACTIVE = 'T'", {kind});
        const bool isGiven = given.isNull() ? page.FieldAsString(1) == "T"
                                            : given.toString().split(',').contains(page.FieldAsString(0));
        if (page.Eof() || !isGiven)
            continue;
        ScreenRequest request;
        request.options = {{"kind", kind}};
        commands.on(command, &form, [&form, request] { form.present(form.run("OpenServicePage", request)); });
        commands.action(command)->setVisible(true);
    }
}
