#pragma once

#include <QDialog>

#include <memory>

namespace Ui {
class ChangePassword;
}

// Lets whoever is logged in take another password.
class ChangePassword : public QDialog
{
    Q_OBJECT

public:
    explicit ChangePassword(QWidget* parent = nullptr);
    ~ChangePassword() override;

private:
    void change();

    std::unique_ptr<Ui::ChangePassword> ui;
};
