#include "platform/system/end_signals.h"

#ifdef Q_OS_UNIX

#include <QCoreApplication>
#include <QSocketNotifier>

#include <csignal>
#include <fcntl.h>
#include <unistd.h>

namespace {

constexpr int endSignals[] = {SIGINT, SIGTERM, SIGHUP};
int ends[2]; // a handler may do little more than write

void handle(int)
{
    const char byte = 0;
    [[maybe_unused]] const auto written = ::write(ends[1], &byte, 1);
}

} // namespace

void quitOnEndSignals()
{
    if (::pipe2(ends, O_CLOEXEC | O_NONBLOCK) != 0)
        return;
    auto* notifier = new QSocketNotifier(ends[0], QSocketNotifier::Read, qApp);
    QObject::connect(notifier, &QSocketNotifier::activated, qApp, [] {
        char byte;
        while (::read(ends[0], &byte, 1) > 0) {
        }
        QCoreApplication::exit();
    });
    struct sigaction action = {};
    action.sa_handler = handle;
    action.sa_flags = SA_RESTART;
    for (const int signal : endSignals)
        ::sigaction(signal, &action, nullptr);
}

struct KeepEndSignals::Handlers
{
    struct sigaction before[std::size(endSignals)];
};

KeepEndSignals::KeepEndSignals() : m_handlers(std::make_unique<Handlers>())
{
    for (size_t i = 0; i < std::size(endSignals); ++i)
        ::sigaction(endSignals[i], nullptr, &m_handlers->before[i]);
}

KeepEndSignals::~KeepEndSignals()
{
    for (size_t i = 0; i < std::size(endSignals); ++i)
        ::sigaction(endSignals[i], &m_handlers->before[i], nullptr);
}

#else

void quitOnEndSignals() {}

struct KeepEndSignals::Handlers
{
};

KeepEndSignals::KeepEndSignals() = default;
KeepEndSignals::~KeepEndSignals() = default;

#endif
