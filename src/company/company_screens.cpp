#include "reports/screen_registry.h"
#include "reports/screen_request.h"

namespace {

const ScreenNode GeneralNodes[] = {
    {"COMPANY", "", "SNAPSHOT", "ShowSnapshot"},
    {"COMPANY", "", "SNAPSHOT - CONS", "ShowConsolidatedSnapshot"},
    {"COMPANY", "", "BACKGROUND", "ShowCompanyProfile"},
    {"COMPANY", "", "WEBSITE", "ShowCompanyWebsite"},
    {"COMPANY", "", "LOCATIONS", "ShowCompanyLocations"},
    {"COMPANY", "", "TOP MANAGEMENT", "ShowBoardOfDirectors"},
    {"COMPANY", "", "BANKERS", "ShowBankers"},
    {"COMPANY", "", "AUDITORS", "ShowAuditors"},
    {"COMPANY", "", "CREDIT RATING", "ShowCompanyCreditRatings"},
    {"COMPANY", "", "COLLABORATORS", "ShowCollaborators"},
    {"COMPANY", "", "MERGERS & ACQUISITIONS", "ShowMergersAcquisitions"},
    {"COMPANY", "", "HISTORY", "ShowCompanyHistory"},
    {"INDUSTRY", "", "SECTOR TRENDS|SECTOR REPORT", "ShowSectorReports"},
    {"INDUSTRY|HOUSE|PEERSET", "", "FACT SHEET", "ShowFactSheet_Modulewise"},
};

const ScreenNode ProductNodes[] = {
    {"PRODUCT", "", "COMPANIES", "ShowProductCompanies"},
    {"", "", "FINISHED PRODUCTS", "ShowFinishedProducts"},
    {"", "", "RAW MATERIALS", "ShowRawMaterials"},
    {"", "", "", "ProductAnalysis"},
};

// An entry of the company list that leads to no group of its own opens nothing.
std::optional<ScreenResult> refuseEveryGroup(ScreenRequest& request, Desk&)
{
    return request.code == "999999" ? std::optional(ScreenResult::nothing()) : std::nullopt;
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowCompanyModule", {"GENERAL", GeneralNodes, refuseEveryGroup});
    registry.add("ShowProducts", {"PRODUCTS", ProductNodes});
});

} // namespace
