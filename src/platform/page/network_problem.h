#pragma once

#include <QString>

// Why something didn't come from the network, in words for the user.
namespace NetworkProblem {

inline const QString Unreachable = "There is no connection to the server.";
inline const QString Silent = "The server does not answer.";
inline const QString Untrusted = "The certificate of the server is not trusted.";

QString refused(int status); // by a server, with this HTTP status

} // namespace NetworkProblem
