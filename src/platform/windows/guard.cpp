#include "platform/windows/guard.h"

#include "platform/system/log.h"
#include "platform/windows/messages.h"

void showCaughtException()
{
    QString text = QStringLiteral("An unknown error occurred.");
    try {
        throw;
    } catch (const std::exception& error) {
        text = QString::fromUtf8(error.what());
    } catch (...) {
    }
    qCWarning(uiLog).noquote() << "handler failed:" << text;
    Messages::error(text);
}
