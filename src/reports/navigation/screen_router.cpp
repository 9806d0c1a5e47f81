#include "reports/navigation/screen_router.h"

#include "platform/windows/busy_scope.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"

namespace {

// A node that is no screen, but a peer set to choose.
bool isSetName(const ScreenRequest& request)
{
    return request.module == "PEERSET" && request.hParent == "SET NAMES" && request.hChild != "NEWS";
}

} // namespace

ScreenResult ShowScreen(const ScreenRequest& asked, Desk& desk)
{
    const BusyScope busy;
    ScreenRequest request = inCapitals(asked);
    if (isSetName(request)) {
        desk.SelectCompany({"PEERSET", asked.hChild, asked.hChild});
        return ScreenResult::nothing();
    }
    if (request.entry.module.isEmpty()) {
        const Selection chosen = desk.selection();
        request.entry = chosen.code == request.code
                            ? chosen
                            : Selection{request.module.toUpper(), request.code, request.coName};
    }
    const ScreenRegistry::Place place = desk.screens().find(request);
    if (!place.node)
        return ScreenResult::message(NoScreen);
    ScreenRequest origin = request;
    if (const auto prepare = place.table->prepare) {
        if (const std::optional<ScreenResult> answer = prepare(request, desk))
            return *answer;
    }

    const bool asksForMore =
        asked.rebuild || !asked.codes.isEmpty() || !asked.options.isEmpty() || !asked.currency.isEmpty();
    ReportWindow* open = asksForMore ? nullptr : desk.findWindow(request);
    const bool isOld = open && !open->hasOwnWork() && open->isOutdated();
    if (open && open != desk.activeWindow() && !isOld)
        return ScreenResult::window(open);
    request.rebuild = request.rebuild || isOld;
    const ScreenResult result = runNode(*place.node, request, desk);
    if (ReportWindow* window = result.window()) {
        if (const Selection& entry = request.entry; entry.code != origin.entry.code) {
            origin.entry = entry; // the list has moved on to the company's industry
            origin.code = entry.code;
            origin.coName = entry.name;
        }
        window->setOrigin(origin);
    }
    return result;
}

bool hasScreen(const ScreenRequest& request, const ScreenRegistry& screens)
{
    const ScreenNode* node = screens.find(request).node;
    return isSetName(request) || (node && screens.contains(node->routine, request));
}
