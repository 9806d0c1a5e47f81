#include "core/database/connection.h"
#include "core/session/session.h"
#include "finance/groups/group_statement.h"
#include "reports/navigation/company_group.h"

namespace {

using C = GroupChoices;

// The latest books of the companies of an industry or house.
struct Group
{
    QString name;
    std::shared_ptr<GroupBooks> books;
    GroupEntries latest;
};

QList<Group> groupsOf(const QString& company, const GroupTables& tables)
{
    QList<Group> groups;
    for (const QString kind : {"INDUSTRY", "HOUSE"}) {
        const Selection group = groupOfCompany(kind, company);
        if (group.name.isEmpty())
            continue;
        const auto books =
            std::make_shared<GroupBooks>(*g_Connection, GetCoCodeList(kind, group.code), "GEN", tables, 1);
        groups << Group{withoutLevel(group.name), books, books->latest()};
    }
    return groups;
}

// The company's latest year, then all companies of its industry and of its house, each with its own latest.
StatementGrid besideGroups(const std::shared_ptr<GroupBooks>& company, const GroupTables& tables,
                           const GroupChoices& choices)
{
    const GroupEntry latest = company->entries().front();
    QList<Group> groups = groupsOf(QString::number(latest.company), tables);
    groups.prepend({"Company", company, {latest}});

    StatementGrid statement;
    for (const Group& group : groups)
        statement.columns << StatementColumn{
            .heading = C::Latest, .key = QString::number(statement.columns.size()), .caption = group.name};
    statement.columns.first().heading += " " + QString::number(latest.period);
    statement.columns.first().period.period = latest.period;
    statement.figure = [groups, annualised = choices.isAnnualised()](
                           const LayoutRow& row, const StatementColumn& column) -> Figure {
        const Group& group = groups.at(column.key.toInt());
        const std::optional<double> sum = group.books->sum(row, group.latest, annualised);
        return sum ? Figure(*sum) : "NA";
    };
    return statement;
}

ScreenResult showStatementVsAggregates(const ScreenRequest& request, Desk& desk)
{
    GroupScreen screen = statementScreen(request.hChild.left(1));
    screen.offer = {.details = {},
                    .views = {C::Actual, C::CommonSize},
                    .hasAnnual = screen.tables.books.statement == "P"};
    screen.tables.books.subItems.clear();
    screen.companyCount.clear();
    screen.noBase = "NA";
    screen.ofGroup = [tables = screen.tables](const std::shared_ptr<GroupBooks>& company,
                                              const GroupChoices& choices) {
        return besideGroups(company, tables, choices);
    };
    return showGroup(request, desk, "ShowStatementVsAggregates", screen);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowStatementVsAggregates",
                 reported("Error in Function Balance Sheet Aggregated in module Finance - ",
                          showStatementVsAggregates));
});

} // namespace
