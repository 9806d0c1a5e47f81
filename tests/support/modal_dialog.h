#pragma once

#include <gtest/gtest.h>

#include <QApplication>
#include <QDialog>
#include <QTimer>

// What a user does in the modal dialog that opens next: `act` gets it and closes it.
template <class Act>
void inNextDialog(Act act)
{
    QTimer::singleShot(0, [act] {
        auto* dialog = qobject_cast<QDialog*>(QApplication::activeModalWidget());
        ASSERT_TRUE(dialog) << "no dialog has opened";
        act(*dialog);
        if (dialog->isVisible())
            dialog->reject();
    });
}
