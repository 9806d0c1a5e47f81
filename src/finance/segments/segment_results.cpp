#include "core/session/session.h"
#include "finance/results/result_window.h"
#include "reports/screen_registry.h"
#include "reports/statement/segment_statement.h"

namespace {

ScreenResult showSegmentResults(const ScreenRequest& request, Desk& desk)
{
    const bool isReported = request.hChild.compare("REPORTED", Qt::CaseInsensitive) == 0;
    const SegmentTable table{.name = isReported ? "SEGMENTRESULT" : "CONSEGMENTRESULT",
                             .kind = request.options.value("kind").toInt(),
                             .results = request.hParent.left(1).toUpper()};
    StatementGrid grid =
        segmentStatement(*g_Connection, request.code.trimmed().toInt(), table, request.hParent);
    if (grid.isEmpty())
        return ScreenResult::noData();
    grid.splitColumns = g_SplitScreens;

    TFrmBsPL* window = openStatement(request, desk, grid);
    offerSegments(*window, table);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowSegmentResults",
                 reported("Error in Function Segment Quarterly in module Finance - ", showSegmentResults));
});

} // namespace
