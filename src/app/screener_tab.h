#pragma once

class TMainForm;

// Gives the main window's tab of saved screens to the screener, and lists the user's templates among the
// screens of companies again when they have changed.
void setUpScreenerTab(TMainForm& form);
