#pragma once

#include <QObject>

// Keeps the windows that it watches on the screen, and no larger than it. What doesn't fit into a dialog is
// scrolled to, above the buttons in the last line.
class ScreenFit : public QObject
{
    Q_OBJECT

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
};
