#include "reports/screen_nodes.h"
#include "reports/screen_request.h"

namespace {

// The nodes below GENERAL.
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
    {"INDUSTRY|HOUSE", "", "FACT SHEET", "ShowFactSheetByLevel"},
};

const ScreenNode ProductNodes[] = {
    {"PRODUCT", "", "COMPANIES", "ShowProductCompanies"},
    {"", "", "FINISHED PRODUCTS", "ShowFinishedProducts"},
    {"", "", "RAW MATERIALS", "ShowRawMaterials"},
    {"", "", "", "ProductAnalysis"},
};

ScreenResult ShowCompanyModule(const ScreenRequest& request, Desk& desk)
{
    const bool isEveryGroup = request.code == "999999"; // an entry that leads to no group of its own
    return isEveryGroup ? ScreenResult::nothing() : runNode(findNode(GeneralNodes, request), request, desk);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    addNodes(registry, "ShowCompanyModule", GeneralNodes, ShowCompanyModule);
    addNodes(registry, "ShowProducts", ProductNodes);
});

} // namespace
