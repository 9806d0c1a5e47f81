#include "news/live/frm_zelvar.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"

#include <QUrl>

namespace {

// A page of the network, alone in its window. Option "page": its address.
ScreenResult OpenNetworkPage(const ScreenRequest& request, Desk& desk)
{
    auto* window = desk.windowFor<TFrmZelvar>(request);
    window->setTitles(request.dChild, request.dChild);
    window->showAddress(request.options.value("page").toUrl());
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) { registry.add("TFrmZelvar", OpenNetworkPage); });

} // namespace
