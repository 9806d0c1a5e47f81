#include "news/industry_code.h"
#include "news/texts/text_kind.h"
#include "reports/screen_registry.h"
#include "reports/screen_request.h"

namespace {

// An article belongs to up to four industries.
const char* const OfIndustry =
    ":INDUSTRY IN (IND_CODE, IND_CODE1, IND_CODE2, IND_CODE3) AND SECTIONNAME = :SECTION";

// Where an industry is heading, or the whole picture of it.
ScreenResult ShowSectorReports(const ScreenRequest& request, Desk& desk)
{
    const QString industry = industryOfTexts(request.code);
    if (industry.isEmpty())
        return ScreenResult::noData();
    const char* const section = request.hChild == "SECTOR TRENDS" ? "Sector Trends" : "Sector";
    return openTexts(*textKind(request.hChild),
                     {OfIndustry, {{"INDUSTRY", industry.toInt()}, {"SECTION", section}}}, request, desk);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowSectorReports", ShowSectorReports);
});

} // namespace
