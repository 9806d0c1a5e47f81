#include "shell/login/frm_login.h"

#include "core/database/connection.h"
#include "core/login/data_folder.h"
#include "core/login/login.h"
#include "core/session/installation.h"
#include "core/session/session.h"
#include "platform/controls/tool_button.h"
#include "platform/windows/application.h"
#include "platform/windows/busy_scope.h"
#include "platform/windows/guard.h"
#include "platform/windows/icon.h"
#include "platform/windows/messages.h"
#include "shell/login/frm_data_path_setting.h"

#include <QCheckBox>
#include <QFormLayout>
#include <QGuiApplication>
#include <QHBoxLayout>
#include <QLineEdit>
#include <QMouseEvent>
#include <QPainter>
#include <QPainterPath>
#include <QPushButton>
#include <QTimer>
#include <QVBoxLayout>
#include <QWindow>

namespace {

constexpr int bandHeight = 140;

const char* const NotRemembered =
    "The password can't be remembered: there is no key store on this desktop, or "
    "it refuses.";

// Prices that rise, with their average drawn through them.
void drawPicture(QPainter& painter, const QRect& band)
{
    static constexpr int heights[] = {8, 12, 10, 16, 14, 21, 18, 27, 24, 36, 32, 47, 43, 60, 72};
    const double step = double(band.width()) / std::size(heights);
    QPainterPath line;
    for (size_t i = 0; i < std::size(heights); ++i) {
        const QPointF top(band.left() + (i + 0.5) * step, band.bottom() + 1 - heights[i]);
        painter.fillRect(QRectF(top.x() - step * 0.3, top.y(), step * 0.6, heights[i]),
                         QColor(255, 255, 255, 24));
        const QPointF point = top - QPointF(0, 10);
        if (i == 0)
            line.moveTo(point);
        else
            line.lineTo(point);
    }
    painter.setPen(QPen(QColor(255, 255, 255, 110), 1.6, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawPath(line);
}

QIcon inWhite(const QIcon& icon)
{
    QPixmap picture = icon.pixmap(QSize(16, 16), 2.0);
    QPainter painter(&picture);
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(picture.rect(), Qt::white);
    return picture;
}

} // namespace

TFrmLogin::TFrmLogin(const QString& dataFolder, SingleInstance* program, QWidget* parent)
    : QDialog(parent, Qt::Dialog | Qt::FramelessWindowHint), m_folder(dataFolder), m_program(program)
{
    setObjectName("TFrmLogin");
    setWindowTitle("Login Information");

    auto* exit = new ToolButton("cmdExit", inWhite(icon("window-close")), "Exit", this);
    exit->setFocusPolicy(Qt::NoFocus);
    exit->setStyleSheet("QToolButton:hover { background: rgba(255, 255, 255, 50); }");
    connect(exit, &QToolButton::clicked, this, &QDialog::reject);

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
    m_cancel = new QPushButton("&Cancel", this);
    m_cancel->setObjectName("cmdCancel");
    m_cancel->setAutoDefault(false);

    auto* form = new QFormLayout;
    form->setContentsMargins(36, 26, 36, 0);
    form->setHorizontalSpacing(18);
    form->setVerticalSpacing(12);
    form->setLabelAlignment(Qt::AlignLeft);
    form->addRow("&User Name", m_userId);
    form->addRow("&Password", m_password);
    form->addRow(QString(), m_remember);

    auto* buttons = new QHBoxLayout;
    buttons->setContentsMargins(36, 18, 36, 28);
    buttons->setSpacing(10);
    buttons->addStretch();
    for (QPushButton* button : {m_login, m_cancel}) {
        button->setMinimumWidth(92);
        buttons->addWidget(button);
    }

    auto* top = new QHBoxLayout;
    top->setContentsMargins(0, 8, 8, 0);
    top->addStretch();
    top->addWidget(exit, 0, Qt::AlignTop);
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addLayout(top);
    layout->addSpacing(bandHeight - top->sizeHint().height());
    layout->addLayout(form);
    layout->addLayout(buttons);
    setFixedSize(std::max(460, sizeHint().width()), sizeHint().height());

    connectGuarded(m_login, &QPushButton::clicked, this, &TFrmLogin::logInClicked);
    connectGuarded(m_remember, &QCheckBox::clicked, this, &TFrmLogin::rememberClicked);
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
            if (m_program && !claimFolder(*m_program, folder.path())) {
                reject();
                return;
            }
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
        TfrmDataPathSetting question(this, m_folder);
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

void TFrmLogin::rememberClicked(bool isOn)
{
    if (!isOn)
        return;
    Secrets::ask(this, guarded(this, [this](bool isThere) {
                     if (isThere)
                         return;
                     m_remember->setChecked(false);
                     Messages::show(NotRemembered, {}, Messages::Warning);
                 }));
}

void TFrmLogin::remember()
{
    QString problem;
    if (m_remember->isChecked()) {
        problem = SetRegistryValue("UserId", m_userId->text());
        Secrets::remember("Pwd", m_password->text(), qApp, guarded(qApp, [](bool remembered) {
                              if (remembered)
                                  return;
                              (void)SetRegistryValue("UserId",
                                                     {}); // the box is no longer ticked at the next start
                              Messages::show(NotRemembered, {}, Messages::Warning);
                          }));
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
    sky.setColorAt(0, "#0f3a60");
    sky.setColorAt(1, "#1b6fb3");
    painter.fillRect(band, sky);
    drawPicture(painter, band);

    painter.setPen(Qt::white);
    QFont large = font();
    large.setPointSizeF(large.pointSizeF() * 1.9);
    painter.setFont(large);
    painter.drawText(band.adjusted(36, 30, -36, 0), Qt::AlignLeft | Qt::AlignTop, Application::productName());
    painter.setFont(font());
    painter.setPen(QColor(255, 255, 255, 200));
    painter.drawText(band.adjusted(37, 30 + QFontMetrics(large).height() + 4, -36, 0),
                     Qt::AlignLeft | Qt::AlignTop, "Log On Information ....");

    painter.setRenderHint(QPainter::Antialiasing, false);
    painter.setPen(palette().color(QPalette::Mid));
    painter.drawRect(rect().adjusted(0, 0, -1, -1));
}

void TFrmLogin::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton && event->position().y() < bandHeight && windowHandle())
        windowHandle()->startSystemMove();
}
