#pragma once

#include "finance/groups/group_choices.h"
#include "reports/screen_registry.h"
#include "reports/statement/group_columns.h"
#include "reports/statement/statement_grid.h"

// One screen of industries, houses and peer sets: which books it shows, and in which ways.
struct GroupScreen
{
    GroupTables tables;
    GroupOffer offer = {};
    QString displayType = {}; // of the layout; empty: that of the group
    QString companyCount = "No Of Companies";
    QString baseMark = {}; // of the row that common sizes usually compare with; none: the first one
    Figure noBase = "UD";  // a part of nothing
    Figure noFigure = 0.0; // of none of the companies, where they are added up
    bool isMoney = true;
    bool opensWithoutBooks = false;

    // Of all rows of the layout those that a view shows, and what they open into; without these functions all
    // rows, and the sub-items of the tables.
    std::function<QList<LayoutRow>(const QList<LayoutRow>& layout, const GroupChoices& choices)> rows = {};
    std::function<QList<LayoutRow>(const QList<LayoutRow>& layout, const LayoutRow& row)> subItems = {};
    // Columns and figures that take the place of those added up.
    std::function<StatementGrid(const std::shared_ptr<GroupBooks>&, const GroupChoices&)> ofGroup = {};
};

// Adds up the companies of a group, or shows them side by side, as the option bar says. `routine` is the
// screen's own name, which a click on a heading runs again.
ScreenResult showGroup(ScreenRequest request, Desk& desk, const QString& routine, const GroupScreen& screen);
