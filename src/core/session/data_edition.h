#pragma once

// Which data the program reads; another number once the supplier has replaced them. Connects when needed.
int dataEdition();
