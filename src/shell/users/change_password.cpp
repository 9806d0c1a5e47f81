#include "shell/users/change_password.h"

#include "core/session/session.h"
#include "core/users/users.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "shell/settings/widget_colours.h"
#include "ui_change_password.h"

ChangePassword::ChangePassword(QWidget* parent) : QDialog(parent), ui(std::make_unique<Ui::ChangePassword>())
{
    ui->setupUi(this);
    ui->Usridtxt->setText(g_UserId);
    setColours(*this, "ACTULDETAIL_BG");
    connect(ui->closbtn, &QPushButton::clicked, this, &QDialog::reject);
    connectGuarded(ui->Okbtn, &QPushButton::clicked, this, &ChangePassword::change);
    ui->oldptxt->setFocus();
}

ChangePassword::~ChangePassword() = default;

void ChangePassword::change()
{
    const auto refuse = [](const QString& text, const QList<QLineEdit*>& wrong) {
        Messages::show(text, {}, Messages::Warning);
        for (QLineEdit* entry : wrong)
            entry->clear();
        wrong.first()->setFocus();
    };
    const QString password = ui->newptxt->text().trimmed(), again = ui->conptxt->text().trimmed();
    if (ui->oldptxt->text().trimmed().isEmpty() || password.isEmpty() || again.isEmpty()) {
        Messages::show("Please fill all the entries", {}, Messages::Warning);
        ui->oldptxt->setFocus();
    } else if (!isPasswordOf(g_UserId, ui->oldptxt->text())) {
        refuse("Incorrect Password. Please enter correct password", {ui->oldptxt});
    } else if (password.compare(again, Qt::CaseInsensitive) != 0) {
        refuse("Password does not match. Please Re-Enter password", {ui->newptxt, ui->conptxt});
    } else {
        changePassword(g_UserId, password);
        Messages::show("Password Changed");
        accept();
    }
}
