#include "reports/screen_request.h"

#include "core/groups/company_groups.h"
#include "core/groups/group_list.h"

#include <QRegularExpression>

namespace {

// Titles name the screen of a fact sheet before the folder.
void turnFactSheet(QString& parent, QString& node)
{
    static const QStringList turned = {"GENERAL", "ACTUAL", "LEVEL6"};
    const QString name = "FACT SHEET";
    if ((node == name && turned.contains(parent)) || (parent == name && turned.contains(node)))
        std::swap(parent, node);
}

} // namespace

bool Selection::isCompany() const
{
    return GroupList::isCompany(module) && code != GroupList::AllOfKind;
}

bool Selection::isGroup() const
{
    return !GroupList::isCompany(module) && code != GroupList::AllOfKind &&
           !GetCoCodeList(module, code).isEmpty();
}

QString ScreenRequest::key() const
{
    const bool byDisplay = hChild.compare("FACT SHEET", Qt::CaseInsensitive) != 0 &&
                           dParent.compare("AVERAGES", Qt::CaseInsensitive) == 0;
    QStringList parts{module, byDisplay ? dParent : hParent, byDisplay ? dChild : hChild, code, accessType};
    if (isTemplate())
        parts << dParent;
    return parts.join('|');
}

QString ScreenRequest::title() const
{
    QString parent = hParent, node = hChild;
    turnFactSheet(parent, node);
    return QStringList{module, parent, node, coName, code, dParent, dChild, ""}.join('|');
}

ScreenRequest ScreenRequest::fromTitle(const QString& title)
{
    QStringList parts = title.split(title.contains('|') ? '|' : '~');
    for (QString& part : parts)
        part = part.trimmed();
    ScreenRequest request;
    request.module = parts.value(0).toUpper();
    request.hParent = parts.value(1);
    request.hChild = parts.value(2);
    turnFactSheet(request.hParent, request.hChild);
    request.coName = parts.value(3);
    request.code = parts.value(4);
    request.dParent = parts.value(5);
    request.dChild = parts.value(6);
    return request;
}

QString ScreenRequest::titleUnderAnyName(const QString& title)
{
    static const QRegularExpression wildcard(R"(([%_\\]))");
    QStringList parts = title.toUpper().replace(wildcard, R"(\\1)").split('|');
    if (!parts.value(4).isEmpty()) // its code
        parts[3] = '%';
    return parts.join('|');
}

bool ScreenRequest::isFactSheet() const
{
    return hChild.contains("FACT SHEET", Qt::CaseInsensitive) ||
           (hParent.compare("FACT SHEET", Qt::CaseInsensitive) == 0 &&
            hChild.compare("ACTUAL", Qt::CaseInsensitive) == 0);
}

bool ScreenRequest::isTemplate() const
{
    return hParent.endsWith(" TEMPLATES", Qt::CaseInsensitive);
}

bool ScreenRequest::sameWindow(const ScreenRequest& other) const
{
    return key().compare(other.key(), Qt::CaseInsensitive) == 0 &&
           subCode.compare(other.subCode, Qt::CaseInsensitive) == 0;
}
