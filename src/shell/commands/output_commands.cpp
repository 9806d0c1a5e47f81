#include "shell/commands/output_commands.h"

#include "shell/commands/commands.h"
#include "shell/main_form.h"

void addOutputCommands(Commands& commands, TMainForm& window)
{
    constexpr std::pair<const char*, const char*> routines[] = {
        {"Tb_Print", "PrintActiveWindow"},           {"PrintActiveWindow1", "PrintActiveWindow"},
        {"tb_prints", "PrintActiveWindow"},          {"PrintAllActiveWindow1", "PrintAllActiveWindows"},
        {"popupPrintAllOutputs", "PrintAllOutputs"},
    };
    for (const auto& [command, routine] : routines)
        commands.on(command, &window,
                    [&window, name = QString(routine)] { window.present(window.run(name, {})); });
}
