#pragma once

#include <QString>

class Commands;
class TMainForm;

// Lets a command run a routine; a kind is passed on as the option of that name.
void addRoutineCommand(Commands& commands, TMainForm& window, const QString& command, const QString& routine,
                       const QString& kind = {});

// Commands that only run a routine of another folder: printing of the report windows, from menus, tool bar,
// grid menu and shortcut, and the screens that are about no single company.
void addRoutineCommands(Commands& commands, TMainForm& window);

// The button that opens the screener. It needs the room of the trees, which come back when it closes.
void addScreenerCommand(Commands& commands, TMainForm& window);
