#pragma once

#include <QStringList>

// The user's own peer sets: companies kept under a name. Upper and lower case make no difference in it.

bool peersetExists(const QString& name);
// Puts these companies into the set, made when it is new; without `keepOthers` nothing else stays in it. All
// of it is stored or, when the database refuses, nothing: then it throws.
void savePeerset(const QString& name, const QStringList& companyNames, const QStringList& companyCodes,
                 bool keepOthers);
