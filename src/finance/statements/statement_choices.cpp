#include "finance/statements/statement_choices.h"

#include "reports/desk.h"
#include "reports/windows/frm_bs_pl.h"

bool isForUser(const Desk& desk)
{
    return desk.windows() == desk.userWindows();
}

QString wantedChoice(const ScreenRequest& request, const char* option, const TFrmBsPL* window,
                     const char* list, const QString& remembered)
{
    if (request.options.contains(option))
        return request.options.value(option).toString();
    return window ? window->choice(list) : remembered;
}

QString entryOf(const QStringList& entries, const QString& text)
{
    for (const QString& entry : entries) {
        if (entry.compare(text, Qt::CaseInsensitive) == 0)
            return entry;
    }
    return entries.first();
}
