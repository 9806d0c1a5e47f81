#include "core/login/frm_login.h"

#include "core/database/connection.h"
#include "core/login/data_folder.h"
#include "core/login/frm_data_path_setting.h"
#include "core/login/login.h"
#include "core/session/installation.h"
#include "core/session/session.h"
#include "platform/controls/tool_button.h"
#include "platform/windows/busy_scope.h"
#include "platform/windows/guard.h"
#include "platform/windows/icon.h"
#include "platform/windows/messages.h"

#include <QCheckBox>
#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QMouseEvent>
#include <QPainter>
#include <QPushButton>
#include <QTimer>
#include <QVBoxLayout>
#include <QWindow>

namespace {

constexpr int bandHeight = 118;

}

TFrmLogin::TFrmLogin(const QString& dataFolder, QWidget* parent)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint), m_folder(dataFolder)
{
    setObjectName("TFrmLogin");
    setWindowTitle("Login Information");
    setFixedWidth(440);

    auto* exit = new ToolButton("cmdExit", icon("window-close"), "Exit", this);
    exit->setFocusPolicy(Qt::NoFocus);
    connect(exit, &QToolButton::clicked, this, &QDialog::reject);

    auto* title = new QLabel("Log On Information ....", this);
    m_userId = new QLineEdit(this);
    m_userId->setObjectName("TxtLoginId");
    m_password = new QLineEdit(this);
    m_password->setObjectName("TxtPassword");
    m_password->setEchoMode(QLineEdit::Password);
    m_remember = new QCheckBox("&Remember Password", this);
    m_remember->setObjectName("ChkRemember");
    m_login = new QPushButton("&Login", this);
    m_login->setObjectName("cmdLogin");
    m_login->setDefault(true);
    m_cancel = new QPushButton("Cancel", this);
    m_cancel->setObjectName("cmdCancel");
    m_cancel->setAutoDefault(false);

    auto* userLabel = new QLabel("&User Name", this);
    userLabel->setBuddy(m_userId);
    auto* passwordLabel = new QLabel("&Password", this);
    passwordLabel->setBuddy(m_password);

    auto* top = new QHBoxLayout;
    top->addStretch();
    top->addWidget(exit);
    auto* buttons = new QHBoxLayout;
    buttons->addWidget(m_remember, 1);
    buttons->addWidget(m_cancel);
    buttons->addWidget(m_login);

    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    auto* band = new QWidget(this);
    band->setFixedHeight(bandHeight);
    band->setAttribute(Qt::WA_TransparentForMouseEvents, false);
    band->setLayout(new QVBoxLayout);
    static_cast<QVBoxLayout*>(band->layout())->addLayout(top);
    static_cast<QVBoxLayout*>(band->layout())->addStretch();
    layout->addWidget(band);

    auto* form = new QVBoxLayout;
    form->setContentsMargins(36, 18, 36, 26);
    form->setSpacing(6);
    form->addWidget(title);
    form->addSpacing(6);
    form->addWidget(userLabel);
    form->addWidget(m_userId);
    form->addSpacing(4);
    form->addWidget(passwordLabel);
    form->addWidget(m_password);
    form->addSpacing(10);
    form->addLayout(buttons);
    layout->addLayout(form);

    connectGuarded(m_login, &QPushButton::clicked, this, &TFrmLogin::logInClicked);
    connect(m_cancel, &QPushButton::clicked, this, &QDialog::reject);
}

void TFrmLogin::showEvent(QShowEvent* event)
{
    QDialog::showEvent(event);
    if (!m_opened) {
        m_opened = true;
        QTimer::singleShot(0, this, guarded(this, &TFrmLogin::open)); // the window is painted first
    }
}

// Asks for the folder until one with a database is chosen, or the user gives up.
void TFrmLogin::open()
{
    if (m_folder.isEmpty())
        m_folder = GetRegistryValue("Datapath");
    for (;;) {
        const DataFolder folder(m_folder);
        QString problem = m_folder.trimmed().isEmpty() ? QString() : folder.problem();
        if (!folder.path().isEmpty() && problem.isEmpty()) {
            try {
                const BusyScope busy;
                openDatabase(folder);
                break;
            } catch (const DatabaseError& error) {
                problem = error.message();
            }
        }
        if (!problem.isEmpty())
            Messages::error(problem);
        TfrmDataPathSetting question(this);
        if (question.exec() != QDialog::Accepted) {
            reject();
            return;
        }
        m_folder = question.dataFolder();
    }
    fillRemembered();
    emit ready();
}

void TFrmLogin::fillRemembered()
{
    const QString userId = GetRegistryValue("UserId").trimmed();
    if (userId.isEmpty() || !m_userId->text().isEmpty())
        return;
    m_userId->setText(userId);
    m_remember->setChecked(true);
    m_password->setFocus();
    readRememberedPassword("Pwd", this, [this](const QString& password) {
        if (m_password->text().isEmpty())
            m_password->setText(password);
    });
}

void TFrmLogin::logInClicked()
{
    if (!g_Connection)
        return;
    if (m_userId->text().trimmed().isEmpty() || m_password->text().trimmed().isEmpty()) {
        Messages::show("Make sure that you have entered LoginId and Password", {}, Messages::Warning);
        (m_userId->text().trimmed().isEmpty() ? m_userId : m_password)->setFocus();
        return;
    }
    bool granted = false;
    {
        const BusyScope busy;
        granted = logIn(m_userId->text(), m_password->text());
    }
    if (!granted) {
        Messages::show("Either LoginId or Password is Invalid", {}, Messages::Warning);
        m_password->setFocus();
        m_password->selectAll();
        return;
    }
    remember();
    accept();
}

void TFrmLogin::remember()
{
    QString problem;
    if (m_remember->isChecked()) {
        problem = SetRegistryValue("UserId", m_userId->text());
        Secrets::remember("Pwd", m_password->text());
    } else if (GetRegistryValue("UserId").trimmed().compare(g_UserId, Qt::CaseInsensitive) == 0) {
        problem = SetRegistryValue("UserId", {});
        Secrets::forget("Pwd");
    }
    if (!problem.isEmpty())
        Messages::error(problem);
}

void TFrmLogin::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.fillRect(rect(), palette().base());

    const QRect band(0, 0, width(), bandHeight);
    QLinearGradient sky(band.topLeft(), band.bottomRight());
    sky.setColorAt(0, "#12446f");
    sky.setColorAt(1, "#1b6fb3");
    painter.fillRect(band, sky);

    painter.setPen(palette().mid().color());
    painter.drawRect(rect().adjusted(0, 0, -1, -1));
}

void TFrmLogin::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton && event->position().y() < bandHeight && windowHandle())
        windowHandle()->startSystemMove();
}
