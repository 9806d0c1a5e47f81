#include "reports/navigation/screen_router.h"

#include "platform/windows/busy_scope.h"
#include "reports/desk.h"
#include "reports/navigation/company_group.h"
#include "reports/screen_registry.h"

namespace {

const char* const AllCompanies = "1-999999";
const char* const FactSheet = "ShowFactSheet_Modulewise";
const char* const GroupFactSheet = "TfrmBalFinProf.ShowFactSheet";

ScreenResult notAvailable()
{
    return ScreenResult::message(NoScreen);
}

ScreenResult run(const QString& routine, const ScreenRequest& request, Desk& desk)
{
    const bool asksForMore = request.rebuild || !request.codes.isEmpty() || !request.options.isEmpty() ||
                             !request.currency.isEmpty();
    ReportWindow* window = asksForMore ? nullptr : desk.findWindow(request);
    if (window && window != desk.activeWindow())
        return ScreenResult::window(window);
    return desk.run(routine, request);
}

// Fact sheets carry group and screen the other way round; so notes and book pages name them.
ScreenResult runFactSheet(ScreenRequest request, Desk& desk)
{
    std::swap(request.hParent, request.hChild);
    return run(FactSheet, request, desk);
}

// The fact sheets of whatever the company list stands on. Those of companies, at the level of industries, are
// the sheets of their industry.
ScreenResult runGroupFactSheet(ScreenRequest request, Desk& desk)
{
    const Selection selection = desk.selection();
    const bool isCompany = selection.module == "COMPANY" ||
                           (selection.module == "COMPANY-LISTED" && request.code != AllCompanies);
    request.module = selection.module;
    if (request.module == "ACTIVE SET")
        return ScreenResult::message("Not applicable for Active Set");
    if (request.module == "PRODUCT")
        return notAvailable();

    if (request.hChild == "ACTUAL" || request.hChild == "LEVEL6") {
        if (selection.code.startsWith("List007"))
            return notAvailable();
        if (isCompany) {
            const Selection industry = groupOfCompany("INDUSTRY", request.code);
            if (industry.name.isEmpty())
                return ScreenResult::noData();
            desk.SelectCompany(industry);
            request.module = industry.module;
            request.code = industry.code;
            request.coName = industry.name;
        }
        return runFactSheet(request, desk);
    }

    if (isCompany)
        return ScreenResult::message("This screen is not available for a company");
    if (request.code == AllCompanies)
        return ScreenResult::message(request.hChild.toUpper() + " factsheet is only for the 6th level");
    request.hChild = request.dParent = request.dChild = request.hChild.trimmed().toUpper();
    return run(GroupFactSheet, request, desk);
}

// The routine that serves a node of a company or of a group of them; empty: none.
QString companyRoutine(const ScreenRequest& request)
{
    static const QStringList finance = {"FINANCE",   "RATIOS",          "BASEL II DISCLOSURES (BANKS)",
                                        "RESULTS",   "WORKING RESULTS", "9 MONTHS",
                                        "QUARTERLY", "HALF YEARLY",     "FULL YEARLY",
                                        "KEY RATIOS"};
    static const QStringList sharePrice = {"EQUITY", "SHARE PRICE", "SHAREHOLDING PATTERN", "AVERAGES"};
    const QString& parent = request.hParent;
    const bool isFactSheet = request.hChild.contains("FACT SHEET");

    if (finance.contains(parent))
        return "ShowFinanceScreen";
    if (request.module == "PEERSET" && request.hChild != "NEWS") {
        if (isFactSheet)
            return FactSheet;
        return parent == "CUSTOMISED SCREENS" ? "ShowCustomScreen" : "ShowFinanceScreen";
    }
    if (parent == "MOVING AVERAGE")
        return "ShowMovingAverageModule";
    if (parent == "QX ANALYTICAL TOOL")
        return "ShowDCFAnalysis";
    if (isFactSheet)
        return FactSheet;
    if (sharePrice.contains(parent))
        return "ShowSharePriceModule";
    if (parent == "GENERAL")
        return "ShowCompanyModule";
    if (parent == "PRODUCTS")
        return "ShowProducts";
    if (parent == "REPORTS" || parent == "RESEARCH" || parent == "NEWS")
        return "ShowTextReport";
    if ((parent == "INDUSTRY" || parent == "HOUSE" || request.dParent == "PEERSET") &&
        request.hChild == "NEWS")
        return "ShowTextReport";
    if (parent == "CUSTOMISED SCREENS")
        return "ShowCustomScreen";
    if (parent == "USER TEMPLATES" || parent == "COMMON TEMPLATES")
        return "RunTemplate";
    if (parent == "CORPORATE ACTION")
        return "ShowBulletin";
    if (parent == "FACT SHEET")
        return GroupFactSheet;
    return {};
}

bool isSetName(const ScreenRequest& request)
{
    return request.module == "PEERSET" && request.hParent == "SET NAMES" && request.hChild != "NEWS";
}

ScreenResult showCompanyScreen(const ScreenRequest& request, Desk& desk)
{
    if (isSetName(request)) {
        desk.SelectCompany({"PEERSET", request.hChild, request.hChild});
        return ScreenResult::nothing();
    }
    const QString routine = companyRoutine(request);
    if (routine.isEmpty())
        return notAvailable();
    if (routine == FactSheet)
        return runFactSheet(request, desk);
    if (routine == GroupFactSheet)
        return runGroupFactSheet(request, desk);
    if (routine != "ShowBulletin")
        return run(routine, request, desk);
    if (request.code.trimmed().toUpper() == "LIST007")
        return ScreenResult::message("Please " + request.coName);
    ScreenRequest bulletin = request;
    bulletin.module = "CORPORATE ACTION";
    return run(routine, bulletin, desk);
}

// Screens of the companies chosen for comparison.
struct ComparisonScreen
{
    const char* node;
    const char* routine;
    const char* parent = "";
    const char* name = "";
};

const ComparisonScreen& comparisonScreen(const ScreenRequest& request)
{
    static const ComparisonScreen screens[] = {
        {"COST", "Costs", "CommonSize", "Costs"},
        {"SALES", "Sales", "CommonSize", "Sales"},
        {"PROFIT", "Profit", "Profit", "Profit"},
        {"INCOMESTATEMENT", "ShowTPBenchmark", "CommonSize", "Income Statement"}};
    static const ComparisonScreen statement = {"", "ShowTPBalanceSheet"};
    for (const ComparisonScreen& screen : screens) {
        if (request.hChild.toUpper() == screen.node)
            return screen;
    }
    return statement;
}

ScreenResult showTransferPricing(ScreenRequest request, Desk& desk)
{
    const ComparisonScreen& screen = comparisonScreen(request);
    if (*screen.name) {
        request.hParent = screen.parent;
        request.hChild = request.dChild = screen.name;
        request.dParent = "CommonSize";
    } else {
        request.module = "PRODUCT";
        request.hParent = request.dParent = "FINANCE";
        request.dChild = request.hChild.toUpper();
    }
    return run(screen.routine, request, desk);
}

QString sectorRoutine(const ScreenRequest& request)
{
    if (request.hChild == "NEWS" || request.dParent == "REPORTS")
        return "ShowReportPages";
    return request.module == "COMMODITY" ? "ShowCommodityListScreen" : "ShowSectorListScreen";
}

} // namespace

ScreenResult ShowScreen(const ScreenRequest& request, Desk& desk)
{
    const BusyScope busy;
    if (request.package == "1")
        return showCompanyScreen(request, desk);
    if (request.package == "7")
        return showTransferPricing(request, desk);
    if (request.package == "8")
        return run(sectorRoutine(request), request, desk);
    return notAvailable();
}

bool hasScreen(const ScreenRequest& request, const ScreenRegistry& screens)
{
    if (request.package == "7")
        return screens.contains(comparisonScreen(request).routine);
    if (request.package == "8")
        return screens.contains(sectorRoutine(request));
    return isSetName(request) || screens.contains(companyRoutine(request), request);
}
