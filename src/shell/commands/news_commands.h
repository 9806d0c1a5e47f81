#pragma once

class Commands;
class TMainForm;

// Taking news into files, reports on sectors, and the buttons for pages of outside services, which are there
// for users who were given them.
void addNewsCommands(Commands& commands, TMainForm& form);
