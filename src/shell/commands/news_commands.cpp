#include "shell/commands/news_commands.h"

#include "core/users/users.h"
#include "shell/commands/commands.h"
#include "shell/commands/routine_commands.h"

void addNewsCommands(Commands& commands, TMainForm& form)
{
    struct Row
    {
        const char* command;
        const char* routine;
        const char* kind;
    };
    constexpr Row rows[] = {{"ToolButton1", "DownloadSectorReports", "all"},
                            {"ToolButton8", "DownloadSectorReports", "missing"},
                            {"ToolButton14", "DownloadSectorReports", "present"},
                            {"MSWordActNews", "ExportNews", "shown word"},
                            {"MSWordSelNewsInSingle", "ExportNews", "word"},
                            {"MSWordSelNews", "ExportNews", "separate word"},
                            {"PDFSelectedNewsinSingleDocument1", "ExportNews", "pdf"},
                            {"PDFSelectedNewsinSeparateDocument", "ExportNews", "separate pdf"},
                            {"News2WordPad", "ExportNews", "text"}};
    for (const Row& row : rows)
        addRoutineCommand(commands, form, row.command, row.routine, row.kind);

    constexpr std::pair<const char*, const char*> pages[] = {
        {"ImgPrices", "IE1"}, {"ImgDerivatives", "IE2"}, {"ImgTrans", "IE3"}};
    for (const auto& [command, kind] : pages) {
        if (!IsTpcProgramEnabled(kind))
            continue;
        addRoutineCommand(commands, form, command, "OpenServicePage", kind);
        commands.action(command)->setVisible(true);
    }
}
