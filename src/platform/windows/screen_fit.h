#pragma once

#include <QObject>

// Keeps the dialogs that it watches no larger than the screen. What doesn't fit is scrolled to, above the
// buttons in the last line.
class ScreenFit : public QObject
{
    Q_OBJECT

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
};
