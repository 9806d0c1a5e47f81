#include "screener/window/open_screener.h"

#include "reports/desk.h"
#include "reports/screen_registry.h"
#include "screener/window/frm_screener.h"
#include "screener/window/saved_screens.h"

TFrmScreener* bringUpScreener(Desk& desk)
{
    desk.present(desk.run("ProcCheckforScreenerAlreadyExist", {}));
    return desk.firstWindow<TFrmScreener>();
}

namespace {

// A result by the name of its screen, which is run when none is there.
ScreenResult show_Module_asper_Screener(const ScreenRequest& request, Desk& desk)
{
    TFrmScreener* window = bringUpScreener(desk);
    if (!request.hChild.isEmpty())
        window->saved().openResult(request.hChild);
    return ScreenResult::nothing();
}

ScreenResult openScreener(const ScreenRequest& request, Desk& desk)
{
    if (auto* open = desk.firstWindow<TFrmScreener>())
        return ScreenResult::window(open);
    auto* window = new TFrmScreener(desk);
    window->showPage(request.hChild.compare("FORMULAE", Qt::CaseInsensitive) == 0 ? TFrmScreener::Formula
                                                                                  : TFrmScreener::Domain);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ProcCheckforScreenerAlreadyExist", openScreener);
    registry.add("show_Module_asper_Screener", show_Module_asper_Screener);
});

} // namespace
