#include "reports/screen_result.h"

#include "reports/report_window.h"

ScreenResult ScreenResult::window(ReportWindow* window)
{
    ScreenResult result;
    result.m_window = window;
    return result;
}

ScreenResult ScreenResult::message(const QString& text)
{
    ScreenResult result;
    result.m_message = text;
    return result;
}

ReportWindow* ScreenResult::window() const
{
    return static_cast<ReportWindow*>(m_window.data());
}
