#pragma once

class Commands;
class TMainForm;

// Commands that only run a routine of another folder: printing of the report windows, from menus, tool bar,
// grid menu and shortcut, and the screens that are about no single company.
void addRoutineCommands(Commands& commands, TMainForm& window);

// The button that opens the screener. It needs the room of the trees, which come back when it closes.
void addScreenerCommand(Commands& commands, TMainForm& window);
