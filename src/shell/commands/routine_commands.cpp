#include "shell/commands/routine_commands.h"

#include "shell/commands/commands.h"
#include "shell/main_form.h"

void addRoutineCommands(Commands& commands, TMainForm& window)
{
    constexpr std::pair<const char*, const char*> routines[] = {
        {"Tb_Print", "PrintActiveWindow"},
        {"PrintActiveWindow1", "PrintActiveWindow"},
        {"tb_prints", "PrintActiveWindow"},
        {"PrintAllActiveWindow1", "PrintAllActiveWindows"},
        {"popupPrintAllOutputs", "PrintAllOutputs"},
        {"CRating1", "ShowCreditRatingScreen"},
        {"Comm1", "ShowCommoditiesScreen"},
        {"CheckDatabase1", "CheckDatabase"},
        {"mnuPopularityReport", "ShowPopularityReport"},
        {"TbBtnExpToExcel", "SaveExcel_New"},
        {"TbBtnExpToWord", "SaveWord"},
    };
    for (const auto& [command, routine] : routines)
        commands.on(command, &window,
                    [&window, name = QString(routine)] { window.present(window.run(name, {})); });
}
