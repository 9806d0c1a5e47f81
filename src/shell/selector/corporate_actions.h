#pragma once

class TMainForm;

// The list of corporate actions in the navigation bar: each opens with those of all companies.
void setUpCorporateActions(TMainForm& form);
