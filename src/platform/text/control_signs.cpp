#include "platform/text/control_signs.h"

#include <QRegularExpression>

QString withoutControlSigns(QString text)
{
    static const QRegularExpression signs(R"([\x{00}-\x{08}\x{0B}\x{0C}\x{0E}-\x{1F}\x{FFFE}\x{FFFF}])");
    return text.remove(signs);
}
