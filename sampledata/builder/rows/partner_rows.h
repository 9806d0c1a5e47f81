#pragma once

#include "database.h"
#include "rows/subject.h"

// Whom a company works with: registrar, bankers, foreign collaborators, and the companies it has taken over.
void writePartners(Tables& tables, const Subject& subject);
