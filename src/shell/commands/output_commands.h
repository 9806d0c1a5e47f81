#pragma once

class Commands;
class TMainForm;

// Printing of the report windows, from menus, tool bar, grid menu and shortcut.
void addOutputCommands(Commands& commands, TMainForm& window);
