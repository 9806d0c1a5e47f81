#include "finance/groups/group_screen.h"
#include "reports/screen_request.h"

namespace {

using C = GroupChoices;

struct Results
{
    const char* node;
    const char* figures;
    const char* latestPeriods;
    const char* layout;
    int months;
};

const Results Kinds[] = {{"QUARTERLY", "QUARTERLY", "LATQT", "AGG_QUARTERLY_DISP_FMT", 3},
                         {"HALFYEARLY", "HY1_2", "LATHY1_2", "AGG_QUARTERLYH_DISP_FMT", 6},
                         {"FULL YEAR", "HY3", "LATHY3", "AGG_FULLYEAR_DISP_FMT", 12}};

bool isDetail(const LayoutRow& row)
{
    return row.caption.startsWith(' ');
}

QList<LayoutRow> mainRows(QList<LayoutRow> layout, const GroupChoices& choices)
{
    layout.removeIf([](const LayoutRow& row) {
        return isDetail(row) || row.field.compare("YRC", Qt::CaseInsensitive) == 0 ||
               row.other("FIELDTYPE").isEmpty() || row.other("SCREENER") != "T";
    });
    for (LayoutRow& row : layout) {
        if (choices.isCommonSize() && row.caption == choices.baseRow)
            row.colour = "TOTALCOLOR";
    }
    return layout;
}

// The details of a row follow it in the layout.
QList<LayoutRow> detailsOf(const QList<LayoutRow>& layout, const LayoutRow& head)
{
    QList<LayoutRow> details;
    for (auto row = std::find(layout.begin(), layout.end(), head) + 1; row != layout.end() && isDetail(*row);
         ++row) {
        details << *row;
        details.last().caption = row->caption.trimmed();
        details.last().parentField = head.field;
    }
    return details;
}

// Quarters, halves or years as the companies of a group have reported them.
ScreenResult showGroupResults(const ScreenRequest& request, Desk& desk)
{
    const auto kind = std::find_if(std::begin(Kinds), std::end(Kinds) - 1,
                                   [&](const Results& results) { return request.hChild == results.node; });
    return showGroup(
        request, desk, "ShowAggregateResults",
        {.tables = {{.figures = kind->figures, .layout = kind->layout}, kind->latestPeriods, kind->months},
         .offer = {.views = {C::Actual, C::CommonSize, C::CommonCompanies},
                   .hasLevels = true,
                   .hasAnnual = true,
                   .comparesAll = true},
         .displayType = "GEN",
         .companyCount = "No. Of Companies",
         .noBase = "-",
         .noFigure = "-",
         .rows = mainRows,
         .subItems = detailsOf});
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowAggregateResults",
                 reported("Error in Function Aggregate Results in module Finance - ", showGroupResults));
});

} // namespace
