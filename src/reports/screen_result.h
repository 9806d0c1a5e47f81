#pragma once

#include <QPointer>
#include <QString>

class ReportWindow;

// What opening a screen led to: the window, made or reused, or none and at most one message.
// The message is shown once, by whoever the user's action reached first; a screen never shows it itself.
class ScreenResult
{
public:
    static ScreenResult window(ReportWindow* window);
    static ScreenResult noData() { return message("No Data Found"); }
    static ScreenResult message(const QString& text);
    static ScreenResult nothing() { return {}; }

    explicit operator bool() const { return window() != nullptr; }
    ReportWindow* window() const;
    const QString& message() const { return m_message; }

private:
    QPointer<QObject> m_window;
    QString m_message;
};
