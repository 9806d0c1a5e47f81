#pragma once

#include <QDialog>

class QCheckBox;
class QLineEdit;
class QPushButton;
class SingleInstance;

// The first window of the program: opens the database and asks who works with it. Accepted once somebody is
// logged in.
class TFrmLogin : public QDialog
{
    Q_OBJECT

public:
    // Without a folder, the one of the settings. The program is claimed for the folder that is opened.
    explicit TFrmLogin(const QString& dataFolder = {}, SingleInstance* program = nullptr,
                       QWidget* parent = nullptr);

signals:
    void ready(); // the database is open

protected:
    void showEvent(QShowEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;

private:
    void open();
    void fillRemembered();
    void logInClicked();
    void rememberClicked(bool isOn);
    void remember();

    QString m_folder;
    SingleInstance* m_program;
    QLineEdit* m_userId;
    QLineEdit* m_password;
    QCheckBox* m_remember;
    QPushButton* m_login;
    QPushButton* m_cancel;
    bool m_opened = false;
};
