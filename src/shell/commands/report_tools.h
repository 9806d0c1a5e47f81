#pragma once

#include <QObject>
#include <QTimer>

class Commands;
class Desk;
class ReportWindow;
class TMainForm;

// Commands that change how the figures of the window in front are shown: its currency and unit, statistics
// rows; and the user's colours, which everything follows.
class ReportTools : public QObject
{
    Q_OBJECT

public:
    explicit ReportTools(TMainForm& form);

    static void toggleStatistics(ReportWindow& window);

private:
    void windowActivated();
    void followWindow();
    void showMoney();
    void showColours();

    TMainForm& m_form;
    QTimer m_follow; // one look-up for all changes of a window that is being filled
    QMetaObject::Connection m_followed;
};
