#pragma once

#include <QString>

#include <optional>
#include <utility>

// Tells whether a path still leads to the same file, whatever is written to it meanwhile.
using FileIdentity = std::optional<std::pair<quint64, quint64>>; // none: there is no file

FileIdentity fileIdentity(const QString& path);
