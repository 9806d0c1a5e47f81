#include "platform/system/end_signal.h"

#include <QSocketNotifier>

#include <csignal>

#ifdef Q_OS_UNIX
#include <unistd.h>

namespace {

int ends[2] = {-1, -1}; // a handler may do little more than write to a pipe

void handle(int)
{
    const char byte = 0;
    [[maybe_unused]] const auto written = write(ends[1], &byte, 1);
}

} // namespace

EndSignal::EndSignal(QObject* parent) : QObject(parent)
{
    if (pipe(ends) != 0)
        return;
    auto* notifier = new QSocketNotifier(ends[0], QSocketNotifier::Read, this);
    connect(notifier, &QSocketNotifier::activated, this, [this] {
        char byte;
        if (read(ends[0], &byte, 1) == 1)
            emit received();
    });
    std::signal(SIGTERM, handle);
    std::signal(SIGINT, handle);
}

EndSignal::~EndSignal()
{
    std::signal(SIGTERM, SIG_DFL);
    std::signal(SIGINT, SIG_DFL);
    for (int& end : ends)
        close(std::exchange(end, -1));
}

#else

EndSignal::EndSignal(QObject* parent) : QObject(parent) {}
EndSignal::~EndSignal() = default;

#endif
