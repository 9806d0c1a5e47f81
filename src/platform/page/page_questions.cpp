#include "platform/page/page_questions.h"

#include "platform/windows/dialogs.h"
#include "platform/windows/messages.h"

std::optional<QString> PageQuestions::ask(WebEngine::Question kind, const QString& host, const QString& text,
                                          const QString& start)
{
    if (m_areRefused)
        return std::nullopt;
    const bool isFurther = ++m_count > 1;
    if (kind == WebEngine::Question::Text && !isFurther)
        return Dialogs::text(host, text, start);

    constexpr int longest = 1000; // of a text that still fits on the screen
    QString shown = text.size() > longest ? text.left(longest) + "..." : text;
    Messages::Buttons buttons = Messages::Button::Ok;
    if (kind != WebEngine::Question::Message)
        buttons |= Messages::Button::Cancel;
    if (isFurther) {
        buttons |= Messages::Button::NoToAll;
        shown += "\n\n\"No to All\" refuses all further messages of this page.";
    }
    const auto icon = kind == WebEngine::Question::Message ? Messages::Plain : Messages::Question;
    const Messages::Button answer = Messages::show(shown, host, icon, buttons, Messages::Button::Ok);
    m_areRefused = m_areRefused || answer == Messages::Button::NoToAll;
    if (answer != Messages::Button::Ok)
        return std::nullopt;
    return kind == WebEngine::Question::Text ? Dialogs::text(host, text, start) : QString("");
}
