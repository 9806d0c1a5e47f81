#include "reports/windows/frm_popup.h"

#include "platform/page/page_view.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "reports/desk.h"

#include <QKeyEvent>
#include <QLabel>
#include <QMouseEvent>
#include <QPointer>
#include <QPushButton>
#include <QSizeGrip>
#include <QVBoxLayout>
#include <QWindow>

namespace {

QPointer<TFrmPopup>& opened()
{
    static QPointer<TFrmPopup> popup;
    return popup;
}

} // namespace

TFrmPopup* TFrmPopup::open(Desk& desk, QWidget& owner, const QString& title, const QString& text)
{
    if (!closeCurrent())
        return nullptr;
    auto* popup = new TFrmPopup(desk, owner);
    opened() = popup;
    popup->Lbl_title->setText(title);
    popup->MemoNotes->showPage(Qt::convertFromPlainText(text, Qt::WhiteSpaceNormal));
    const QRect place(owner.mapToGlobal(QPoint(0, 0)), owner.size());
    popup->move(place.center() - popup->rect().center());
    popup->show();
    popup->activateWindow(); // some window managers leave the keyboard to the main window
    popup->MemoNotes->setFocus();
    return popup;
}

TFrmPopup* TFrmPopup::openRemark(Desk& desk, QWidget& owner, const QString& title, const QString& text,
                                 Save save)
{
    TFrmPopup* popup = open(desk, owner, title, text);
    if (!popup)
        return nullptr;
    popup->MemoNotes->setPlainText(text); // with every empty line
    popup->MemoNotes->setReadOnly(false);
    popup->MemoNotes->setAcceptRichText(false);
    popup->BtnSave->show();
    popup->m_save = std::move(save);
    popup->MemoNotes->document()->setModified(false);
    connectGuarded(popup->BtnSave, &QPushButton::clicked, popup, [popup] {
        popup->save();
        popup->close();
    });
    return popup;
}

TFrmPopup* TFrmPopup::current()
{
    return opened() && opened()->isVisible() ? opened() : nullptr;
}

bool TFrmPopup::closeCurrent()
{
    return !current() || current()->close();
}

void TFrmPopup::save()
{
    m_save(text());
    MemoNotes->document()->setModified(false);
}

void TFrmPopup::closeEvent(QCloseEvent* event)
{
    if (m_save && MemoNotes->document()->isModified()) {
        const auto answer =
            Messages::show("The remark has changed. Do you wish to save it?", {}, Messages::Question,
                           QMessageBox::Yes | QMessageBox::No | QMessageBox::Cancel);
        const bool isSaved = answer == QMessageBox::Yes && runGuarded([this] { save(); });
        event->setAccepted(isSaved || answer == QMessageBox::No);
    }
}

TFrmPopup::TFrmPopup(Desk& desk, QWidget& owner)
    : QWidget(&owner, Qt::Tool | Qt::FramelessWindowHint), m_desk(desk), Lbl_title(new QLabel),
      MemoNotes(new PageView), BtnSave(new QPushButton("Save"))
{
    setAttribute(Qt::WA_DeleteOnClose);
    setAttribute(Qt::WA_StyledBackground);
    setObjectName("FrmPopup");
    setStyleSheet("#FrmPopup { background: #ffffff; border: 1px solid #8fb1d0; }"
                  "#Lbl_title { background: #dfebf7; padding: 5px 8px; }");
    resize(390, 324);

    Lbl_title->setObjectName("Lbl_title");
    QFont bold = font();
    bold.setBold(true);
    Lbl_title->setFont(bold);
    Lbl_title->setTextFormat(Qt::PlainText);
    Lbl_title->installEventFilter(this);
    MemoNotes->setObjectName("MemoNotes");
    MemoNotes->document()->setDocumentMargin(8);

    const auto button = [this](const QString& name, const QString& text) {
        auto* button = new QPushButton(text);
        button->setObjectName(name);
        return button;
    };
    BtnSave->setObjectName("BtnSave");
    BtnSave->hide();
    auto* printButton = button("SpdPrint", "Print");
    auto* closeButton = button("SpdClose", "Close");
    connectGuarded(printButton, &QPushButton::clicked, this, [this] { print(); });
    connect(closeButton, &QPushButton::clicked, this, &QWidget::close);

    auto* buttons = new QHBoxLayout;
    buttons->setContentsMargins(8, 4, 2, 2);
    buttons->setSpacing(6);
    buttons->addStretch();
    buttons->addWidget(BtnSave);
    buttons->addWidget(printButton);
    buttons->addWidget(closeButton);
    buttons->addWidget(new QSizeGrip(this), 0, Qt::AlignBottom);
    auto* lines = new QVBoxLayout(this);
    lines->setContentsMargins(1, 1, 1, 1);
    lines->setSpacing(0);
    lines->addWidget(Lbl_title);
    lines->addWidget(MemoNotes, 1);
    lines->addLayout(buttons);
}

QString TFrmPopup::title() const
{
    return Lbl_title->text();
}

QString TFrmPopup::text() const
{
    return MemoNotes->toPlainText();
}

bool TFrmPopup::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == Lbl_title && event->type() == QEvent::MouseButtonPress &&
        static_cast<QMouseEvent*>(event)->button() == Qt::LeftButton)
        return windowHandle()->startSystemMove();
    return QWidget::eventFilter(watched, event);
}

void TFrmPopup::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Escape)
        close();
    else
        QWidget::keyPressEvent(event);
}

PrintObjects TFrmPopup::GetPrintObject(bool) const
{
    return {.items = {{.content = MemoNotes}}};
}

void TFrmPopup::print()
{
    ScreenRequest request;
    request.options.insert("window", QVariant::fromValue<QObject*>(this));
    m_desk.present(m_desk.run("PrintActiveWindow", request));
}
