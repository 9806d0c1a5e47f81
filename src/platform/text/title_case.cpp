#include "platform/text/title_case.h"

#include <QStringList>

QString TitleCase(const QString& text)
{
    QStringList words = text.simplified().toLower().split(' ');
    for (QString& word : words)
        word = word.left(1).toUpper() + word.mid(1);
    return words.join(' ');
}

QString ProperCase(const QString& text)
{
    return text.left(1).toUpper() + text.mid(1).toLower();
}
