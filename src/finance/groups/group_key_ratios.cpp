#include "core/database/connection.h"
#include "core/session/session.h"
#include "finance/groups/group_screen.h"
#include "reports/screen_request.h"

namespace {

constexpr const char* StoredRatios =
    "SELECT * FROM INDKEYFINRATIOS WHERE IND_CODE = ? AND YRC >= ? ORDER BY YRC";
const QString LatestRatios = "9999"; // their year

// Ratios of a whole group can't be added up: they come with the data, under its code without the level.
StatementGrid storedRatios(const QString& group, const QList<int>& years)
{
    const auto ratios = std::make_shared<TRecordSet>(
        g_Connection->select(StoredRatios, {group, QString::number(years.last())}));
    StatementGrid statement;
    for (; !ratios->Eof(); ratios->MoveNext()) {
        const QString year = ratios->FieldByNameAsString("YRC");
        const QString name = year == LatestRatios ? GroupChoices::Latest : year;
        statement.columns << StatementColumn{
            .heading = ratios->FieldByNameAsString("NOR"), .key = name, .caption = name};
    }
    if (g_Session.settings.newestYearFirst())
        std::reverse(statement.columns.begin(), statement.columns.end());
    statement.figure = [ratios](const LayoutRow& row, const StatementColumn& column) -> Figure {
        ratios->MoveTo({{"YRC", column.key == GroupChoices::Latest ? LatestRatios : column.key}});
        return ratios->FieldByNameIsNull(row.field) ? Figure("-")
                                                    : Figure(ratios->FieldByNameAsFloat(row.field));
    };
    return statement;
}

ScreenResult showGroupKeyRatios(const ScreenRequest& request, Desk& desk)
{
    GroupScreen screen{
        .tables = {{.figures = "KEYFINRATIOS", .layout = "KEYFINRATIOS_FMT"}},
        .isMoney = false,
        .rows =
            [](QList<LayoutRow> rows, const GroupChoices& choices) {
                if (choices.isComparative())
                    rows.removeIf([](const LayoutRow& row) {
                        return row.other("RATIO_OPT").compare("KFR", Qt::CaseInsensitive) != 0;
                    });
                return rows;
            },
        .ofGroup =
            [group = request.code.mid(2)](const std::shared_ptr<GroupBooks>& books, const GroupChoices&) {
                return storedRatios(group, books->years());
            },
    };
    if (request.module == "PEERSET") // nobody knows the ratios of the user's own sets
        screen.offer.details = {GroupChoices::Comparative};
    return showGroup(request, desk, "ShowGroupKeyRatios", screen);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowGroupKeyRatios",
                 reported("Error in Function Industry Ratios in module Finance - ", showGroupKeyRatios));
});

} // namespace
