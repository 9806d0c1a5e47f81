#include "shell/commands/news_commands.h"

#include "core/database/connection.h"
#include "core/session/session.h"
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
    const Value given =
        g_Connection->selectValue("SELECT SETTINGS FROM USERMAS WHERE USERID = ?", {g_UserId});
    for (const auto& [command, kind] : pages) {
        const TRecordSet page = g_Connection->select(
            "SELECT TRIM(TCID), ISDEF FROM TPCMAS WHERE TPCEXE = ? AND ACTIVE = 'T'", {kind});
        const bool isGiven = given.isNull() ? page.FieldAsString(1) == "T"
                                            : given.toString().split(',').contains(page.FieldAsString(0));
        if (page.Eof() || !isGiven)
            continue;
        addRoutineCommand(commands, form, command, "OpenServicePage", kind);
        commands.action(command)->setVisible(true);
    }
}
