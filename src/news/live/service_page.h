#pragma once

#include "reports/report_window.h"

class ListWithPage;
class OptionBar;

// A page of an outside service that wants to know who asks: live prices, derivatives, transcripts. It has a
// user and a password of its own, which are asked for once and kept in the key store until the user gives
// others.
class ServicePage : public ReportWindow
{
    Q_OBJECT

public:
    explicit ServicePage(Desk& desk);

    ListWithPage* const page;

    // An address, "?" and the form to send, in which "UserName" and "Password" stand for the login. That goes
    // nowhere but to https; other addresses get the form as it is written.
    void logIn(const QString& request);

    PrintObjects GetPrintObject(bool allOutputs = false) const override;

protected:
    void closeEvent(QCloseEvent* event) override; // logs out

private:
    void useNew(const QString& login);
    void send(const QString& form);
    void logOut(const std::function<void()>& next);

    OptionBar* const m_options;
    QString m_address;
    QString m_form;    // without the login
    QByteArray m_sent; // empty: not logged in
};
