#include "core/session/session.h"
#include "news/texts/text_kind.h"
#include "reports/screen_registry.h"
#include "reports/screen_request.h"

namespace {

const char* const OfCompany = "CO_CODE = :CODE";

// What a company tells its shareholders each year: as many of the reports as the user wants to choose from.
ScreenResult ShowYearlyReportPage(const ScreenRequest& request, Desk& desk)
{
    return openTexts(*textKind(request.hChild),
                     {OfCompany,
                      {{"CODE", request.code}},
                      g_Session.settings.newestYearFirst(),
                      std::max(1, g_NoOfReports)},
                     request, desk);
}

// What others write about it, the latest first.
ScreenResult ShowResearchList(const ScreenRequest& request, Desk& desk)
{
    const TextKind* kind = textKind(request.hChild);
    if (!kind || kind->isYearly())
        return ScreenResult::noData();
    return openTexts(*kind, {OfCompany, {{"CODE", request.code}}}, request, desk);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowYearlyReportPage", ShowYearlyReportPage);
    registry.add("ShowResearchList", ShowResearchList);
});

} // namespace
