#pragma once

#include "rows/subject.h"

// What the notes to the accounts tell: subsidiaries, investments, energy, research, taxes, related parties.
void writeDetails(Tables& tables, const Subject& subject);
