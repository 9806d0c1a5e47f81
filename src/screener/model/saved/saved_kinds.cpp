#include "screener/model/saved/saved_kinds.h"

#include "core/database/value.h"

#include <algorithm>
#include <stdexcept>

namespace {

const SavedKind kinds[] = {{StoreKind::Screen, StoreOwner::Supplied, "QX Screener", "QXSCREENERDETAILS",
                            "QRY_NAME", "QRY_DETAIL", "DESCRIPTION", "QRY_AGG"},
                           {StoreKind::Screen, StoreOwner::User, "User Screener", "SCREENERDETAILS",
                            "QRY_NAME", "QRY_DETAIL", "DESCRIPTION", "QRY_AGG", "OUTPUT_FLAG"},
                           {StoreKind::Screen, StoreOwner::Common, "Common Screener", "COMMONSCREENERDETAILS",
                            "QRY_NAME", "QRY_DETAIL", "DESCRIPTION", "QRY_AGG", "OUTPUT_FLAG"},
                           {StoreKind::Template, StoreOwner::User, "User Templates", "TEMPLATES", "TMPLNAME",
                            "QRYDETAIL", "", "AGGTMPL"},
                           {StoreKind::Template, StoreOwner::Common, "Common Templates", "COMMONTEMPLATES",
                            "TMPLNAME", "QRYDETAIL", "", "AGGTMPL"},
                           {StoreKind::Formula, StoreOwner::Common, "Common Formula", "COMMONFORMDEF",
                            "FORMNAME", "DISPLAYFORMDEF", "FORMDESC", "AGGRFORMULA", "",
                            "COMMONFORMULANODES"},
                           {StoreKind::Formula, StoreOwner::Supplied, "QX Formula", "QXFORMDEF", "FORMNAME",
                            "DISPLAYFORMDEF", "FORMDESC", "AGGRFORMULA", "", "QXFORMULANODES"},
                           {StoreKind::Formula, StoreOwner::User, "User Formula", "FORMDEF", "FORMNAME",
                            "DISPLAYFORMDEF", "FORMDESC", "AGGRFORMULA", "", "FORMULANODES"}};

} // namespace

bool SavedItem::isSame(const SavedItem& other) const
{
    return owner == other.owner && folder.compare(other.folder, Qt::CaseInsensitive) == 0 &&
           name.compare(other.name, Qt::CaseInsensitive) == 0;
}

std::span<const SavedKind> savedKinds()
{
    return kinds;
}

const SavedKind& savedKind(StoreKind kind, StoreOwner owner)
{
    const auto found = std::ranges::find_if(
        kinds, [&](const SavedKind& known) { return known.kind == kind && known.owner == owner; });
    if (found == std::end(kinds))
        throw std::runtime_error("Templates are not supplied."); // the only pair without a table
    return *found;
}

const SavedKind* savedKind(const QString& caption)
{
    const auto found = std::ranges::find_if(kinds, [&](const SavedKind& known) {
        return caption.trimmed().compare(QLatin1String(known.caption), Qt::CaseInsensitive) == 0;
    });
    return found == std::end(kinds) ? nullptr : found;
}

QString ownOnly(const SavedKind& kind, SqlValues& values, const QString& user, const QString& column)
{
    if (!kind.isOfUser())
        return {};
    values.add(user);
    return " AND " + column + " = ?";
}
