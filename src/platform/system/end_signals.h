#pragma once

#include <memory>

// Ctrl+C in the terminal, the end of the session and "kill" leave the event loop, so that the program still
// signs out and closes the database.
void quitOnEndSignals();

// The database engine takes these signals for itself at the first connection and then ignores them. While one
// of these lives, whatever a library does to them is undone at its end.
class KeepEndSignals
{
public:
    KeepEndSignals();
    ~KeepEndSignals();
    KeepEndSignals(const KeepEndSignals&) = delete;
    KeepEndSignals& operator=(const KeepEndSignals&) = delete;

private:
    struct Handlers;
    std::unique_ptr<Handlers> m_handlers;
};
