#pragma once

class TMainForm;

// Connects what belongs to choosing a company: list, tool buttons, packages, active set, ticker, and the
// parts that the user has been given.
void setUpCompanyChoice(TMainForm& form);
