#pragma once

#include <QToolButton>

// A flat button that lights up under the mouse. clicked() comes from the user only; setChecked() is silent.
class ToolButton : public QToolButton
{
    Q_OBJECT

public:
    explicit ToolButton(const QString& name, const QIcon& icon = {}, const QString& hint = {},
                        QWidget* parent = nullptr);

    void setPicture(const QIcon& icon);
};
