#pragma once

#include <QString>

#include <atomic>
#include <functional>

// A server may stay silent for ever, and the client library then waits as long. These calls keep the windows
// alive: what the thread of the windows asks runs on another thread meanwhile. Other threads wait until
// nobody needs their answer any more.

enum class Patience {
    AskUser,   // after a while, the user is told, and may give up
    GiveUpSoon // nobody is kept waiting for an answer that doesn't matter
};

// Runs the call and throws what it throws. False when it was given up: by the user, or on other threads by
// whoever sets "isUnwanted". Then "abort" has made it fail; without one it may go on for ever, and must own
// all that it uses.
[[nodiscard]] bool waitForServer(const QString& server, const std::function<void()>& call,
                                 const std::function<void()>& abort = {},
                                 Patience patience = Patience::AskUser,
                                 const std::atomic_bool& isUnwanted = false);

// Whether the user is being asked. Timers run meanwhile, but can read nothing until the answer has come.
bool isServerAwaited();

// Milliseconds until the user is asked.
inline int serverPatience = 5000;
// Off while the program ends: nobody may be there to answer.
inline bool asksAboutServers = true;

// Whether a call that was given up still waits. The client library would then keep the program from ending.
bool isServerCallLeft();
