#pragma once

#include <QPointer>

#include <functional>
#include <type_traits>
#include <utility>

void showCaughtException(); // logs and shows the exception that is being handled

// Runs f; what it throws is logged and shown, and false comes back. Whatever f held (BusyScope, transactions)
// has let go by then.
template <class F>
bool runGuarded(F&& f)
{
    try {
        f();
        return true;
    } catch (...) {
        showCaughtException();
        return false;
    }
}

template <class Context, class F>
class GuardedHandler
{
public:
    GuardedHandler(Context* context, F f) : m_context(context), m_f(std::move(f)) {}

    template <class... Args>
    requires std::is_invocable_v<F&, Args...> || std::is_invocable_v<F&, Context*, Args...>
    void operator()(Args&&... args)
    {
        if (!m_context)
            return;
        runGuarded([&] {
            if constexpr (std::is_invocable_v<F&, Args...>)
                std::invoke(m_f, std::forward<Args>(args)...);
            else
                std::invoke(m_f, m_context.data(), std::forward<Args>(args)...);
        });
    }

private:
    QPointer<Context> m_context;
    F m_f;
};

// A handler for signals, timers and replies: an exception ends neither the program nor the hourglass's turn,
// and nothing runs once context is gone. f is a lambda or a member function of context.
template <class Context, class F>
auto guarded(Context* context, F f)
{
    return GuardedHandler<Context, F>(context, std::move(f));
}

template <class Sender, class Signal, class Context, class F>
QMetaObject::Connection connectGuarded(const Sender* sender, Signal signal, Context* context, F f)
{
    return QObject::connect(sender, signal, context, guarded(context, std::move(f)));
}
