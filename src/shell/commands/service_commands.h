#pragma once

class Commands;
class TMainForm;

// The buttons for reports on sectors, and those for pages of outside services, for users who were given them.
void addServiceCommands(Commands& commands, TMainForm& form);
