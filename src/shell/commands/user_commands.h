#pragma once

class TMainForm;

// Users, their passwords and settings.
void addUserCommands(TMainForm& mainForm);
