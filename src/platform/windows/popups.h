#pragma once

#include <QList>

class QWidget;

// The open windows in front of another one that go with it: notes, remarks, graphs, settings.
QList<QWidget*> popupsOf(const QWidget& owner);
bool closePopups(const QWidget& owner); // false: one of them stays, because it holds something unsaved
bool mayClosePopups(const QWidget& owner); // asks what closing them would ask; all stay open

// The owner of windows that belong to no report. QApplication::activeWindow() is empty just after a dialog.
QWidget* mainWindow();
// The window in front, but none that accepts no focus: it ends by itself, and a dialog would end with it.
QWidget* dialogOwner();
void keepBeforeMainWindow(QWidget& window); // one that stays open when the main window closes
