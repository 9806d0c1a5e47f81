#pragma once

#include "finance/groups/group_screen.h"

// Balance sheet ("B") or profit and loss account ("P").
GroupScreen statementScreen(const QString& statement);
