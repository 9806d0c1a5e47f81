#pragma once

#include "platform/page/web_engine.h"

// What the scripts of a page tell and ask the user. A page that goes on and on would lock the program: from
// its second message on, the user can refuse all further ones.
class PageQuestions
{
public:
    // The user's answer; nothing when he says no, or refuses.
    std::optional<QString> ask(WebEngine::Question kind, const QString& host, const QString& text,
                               const QString& start);

private:
    int m_count = 0;
    bool m_areRefused = false;
};
