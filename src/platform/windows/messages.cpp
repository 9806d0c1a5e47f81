#include "platform/windows/messages.h"

#include "platform/windows/application.h"
#include "platform/windows/busy_scope.h"
#include "platform/windows/popups.h"

#include <QPointer>
#include <QProgressDialog>
#include <QTimer>

#include <utility>

namespace {

// The buttons below a longer text would lie beyond the screen.
void setText(QMessageBox& box, const QString& text)
{
    constexpr qsizetype most = 20;
    const QStringList lines = text.split('\n');
    if (lines.size() <= most) {
        box.setText(text);
        return;
    }
    const qsizetype shown = most - 1;
    box.setText(lines.first(shown).join('\n') + QString("\nand %1 more").arg(lines.size() - shown));
    box.setDetailedText(text);
}

class MessageBoxes : public Messages
{
    Button ask(const Message& message) override
    {
        static constexpr QMessageBox::Icon icons[] = {QMessageBox::NoIcon, QMessageBox::Information,
                                                      QMessageBox::Question, QMessageBox::Warning,
                                                      QMessageBox::Critical};
        const BusyPause pause;
        const QPointer<QMessageBox> box = // a job may end the window that owns it
            new QMessageBox(icons[message.kind], message.caption, {}, message.buttons, dialogOwner());
        box->setTextFormat(Qt::PlainText);
        setText(*box, message.text);
        box->setTextInteractionFlags(Qt::TextSelectableByMouse | Qt::TextSelectableByKeyboard);
        box->setDefaultButton(message.preset);
        const auto answer = Button(box->exec());
        delete box;
        return answer;
    }
};

MessageBoxes boxes;
Messages* current = nullptr;

} // namespace

Messages::Button Messages::show(const QString& text, const QString& caption, Kind kind, Buttons buttons,
                                Button preset)
{
    const QString title = caption.isEmpty() ? Application::productName() : caption;
    Messages& service = current ? *current : boxes;
    return service.ask({text, title, kind, buttons, preset});
}

bool Messages::confirm(const QString& text, const QString& caption)
{
    return show(text, caption, Question, QMessageBox::Yes | QMessageBox::No, QMessageBox::No) ==
           QMessageBox::Yes;
}

void Messages::wait(const QString& text, const QString& giveUp, const std::function<bool()>& hasEnded)
{
    const BusyPause pause;
    QProgressDialog question(text, giveUp, 0, 0, dialogOwner());
    question.setObjectName("stillWaiting");
    question.setWindowTitle(Application::productName());
    question.setWindowModality(Qt::ApplicationModal);
    question.setMinimumWidth(420);
    QTimer look;
    QObject::connect(&look, &QTimer::timeout, &question, [&] {
        if (hasEnded())
            question.accept();
    });
    look.start(50);
    question.exec();
}

Messages* Messages::replace(Messages* service)
{
    return std::exchange(current, service);
}
