#pragma once

#include "core/groups/domains.h"

// Companies in a file, to be handed to others: a title, then a line for each, its name and its code. Two
// codes stand for many: "-1" all companies, "-2" the listed ones.

// Empty when done, else why not, for the user.
[[nodiscard]] QString savePeersetFile(const QString& path, const QList<DomainItem>& companies);
// Nothing: the file can't be read.
std::optional<QList<DomainItem>> readPeersetFile(const QString& path);
