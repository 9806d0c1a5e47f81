#include "reports/navigation/screen_router.h"

#include "platform/windows/busy_scope.h"
#include "reports/desk.h"
#include "reports/navigation/company_group.h"
#include "reports/screen_registry.h"

namespace {

const char* const AllCompanies = "1-999999";
const char* const FactSheet = "ShowFactSheet_Modulewise";
const char* const GroupFactSheet = "TfrmBalFinProf.ShowFactSheet";

// Where a request leads: to a routine and what that is asked, or at once to an answer.
struct Route
{
    QString routine = {};
    ScreenRequest request = {};
    ScreenResult answer = {};
};

Route message(const QString& text)
{
    return {.answer = ScreenResult::message(text)};
}

// Fact sheets carry group and screen the other way round; so notes and book pages name them.
Route toFactSheet(ScreenRequest request)
{
    std::swap(request.hParent, request.hChild);
    return {FactSheet, request};
}

// The score board's sheet, as against those of a statement.
bool isActual(const ScreenRequest& request)
{
    return request.hChild == "ACTUAL" || request.hChild == "LEVEL6";
}

// The fact sheets of whatever the company list stands on. Those of companies, at the level of industries, are
// the sheets of their industry.
Route toGroupFactSheet(ScreenRequest request, Desk& desk)
{
    const Selection entry = request.entry;
    const bool isCompany =
        entry.module == "COMPANY" || (entry.module == "COMPANY-LISTED" && request.code != AllCompanies);
    request.module = entry.module;
    if (request.module == "ACTIVE SET")
        return message("Not applicable for Active Set");
    if (request.module == "PRODUCT")
        return message(NoScreen);

    if (isActual(request)) {
        if (entry.code.startsWith("List007"))
            return message(NoScreen);
        if (isCompany) {
            const Selection industry = groupOfCompany("INDUSTRY", request.code);
            if (industry.name.isEmpty())
                return {.answer = ScreenResult::noData()};
            desk.SelectCompany(industry);
            request.entry = industry;
            request.module = industry.module;
            request.code = industry.code;
            request.coName = industry.name;
        }
        return toFactSheet(request);
    }

    if (isCompany)
        return message("This screen is not available for a company");
    if (request.code == AllCompanies)
        return message(request.hChild.toUpper() + " factsheet is only for the 6th level");
    request.hChild = request.dParent = request.dChild = request.hChild.trimmed().toUpper();
    return {GroupFactSheet, request};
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

Route toCompanyScreen(const ScreenRequest& request, Desk& desk)
{
    if (isSetName(request)) {
        desk.SelectCompany({"PEERSET", request.hChild, request.hChild});
        return {};
    }
    const QString routine = companyRoutine(request);
    if (routine.isEmpty())
        return message(NoScreen);
    if (routine == FactSheet)
        return toFactSheet(request);
    if (routine == GroupFactSheet)
        return toGroupFactSheet(request, desk);
    if (routine != "ShowBulletin")
        return {routine, request};
    if (request.code.trimmed().toUpper() == "LIST007")
        return message("Please " + request.coName);
    ScreenRequest bulletin = request;
    bulletin.module = "CORPORATE ACTION";
    return {routine, bulletin};
}

// Lists of the transfer pricer, and comparisons of the companies chosen there.
struct TransferScreen
{
    const char* node;
    const char* routine;
    const char* parent = "";
    const char* name = "";
    const char* shownParent = "CommonSize";
};

const TransferScreen& transferScreen(const ScreenRequest& request)
{
    static const TransferScreen screens[] = {
        {"PRODUCT LIST", "product_list", "TransferPricer", "Product List", "TransferPricer"},
        {"GENERIC DRUGS", "GenericDrug_list", "TransferPricer", "Generic Drug List", "TransferPricer"},
        {"BPO", "BPO", "TransferPricer", "BPO", "TransferPricer"},
        {"COST", "Costs", "CommonSize", "Costs"},
        {"SALES", "Sales", "CommonSize", "Sales"},
        {"PROFIT", "Profit", "Profit", "Profit"},
        {"INCOMESTATEMENT", "ShowTPBenchmark", "CommonSize", "Income Statement"}};
    static const TransferScreen statement = {"", "ShowTPBalanceSheet"};
    for (const TransferScreen& screen : screens) {
        if (request.hChild.toUpper() == screen.node)
            return screen;
    }
    return statement;
}

Route toTransferPricing(ScreenRequest request)
{
    const TransferScreen& screen = transferScreen(request);
    if (*screen.name) {
        request.hParent = screen.parent;
        request.hChild = request.dChild = screen.name;
        request.dParent = screen.shownParent;
    } else {
        request.module = "PRODUCT";
        request.hParent = request.dParent = "FINANCE";
        request.dChild = request.hChild.toUpper();
    }
    return {screen.routine, request};
}

QString sectorRoutine(const ScreenRequest& request)
{
    if (request.module == "BOTH")
        return "OpenKIVReports";
    if (request.hChild == "NEWS" || request.dParent == "REPORTS")
        return "ShowReportPages";
    return request.module == "COMMODITY" ? "ShowCommodityListScreen" : "ShowSectorListScreen";
}

} // namespace

ScreenResult ShowScreen(const ScreenRequest& asked, Desk& desk)
{
    const BusyScope busy;
    ScreenRequest request = asked;
    if (request.entry.module.isEmpty()) {
        const Selection chosen = desk.selection();
        request.entry = chosen.code == request.code
                            ? chosen
                            : Selection{request.module.toUpper(), request.code, request.coName};
    }
    const Route route = request.package == "1"   ? toCompanyScreen(request, desk)
                        : request.package == "7" ? toTransferPricing(request)
                        : request.package == "8" ? Route{sectorRoutine(request), request}
                                                 : message(NoScreen);
    if (route.routine.isEmpty())
        return route.answer;

    const bool asksForMore = request.rebuild || !request.codes.isEmpty() || !request.options.isEmpty() ||
                             !request.currency.isEmpty();
    ReportWindow* open = asksForMore ? nullptr : desk.findWindow(route.request);
    if (open && open != desk.activeWindow())
        return ScreenResult::window(open);
    const ScreenResult result = desk.run(route.routine, route.request);
    if (ReportWindow* window = result.window()) {
        if (const Selection& entry = route.request.entry; entry.code != request.entry.code) {
            request.entry = entry; // the list has moved on to the company's industry
            request.code = entry.code;
            request.coName = entry.name;
        }
        window->setOrigin(request);
    }
    return result;
}

bool hasScreen(const ScreenRequest& request, const ScreenRegistry& screens)
{
    if (request.package == "7")
        return screens.contains(transferScreen(request).routine);
    if (request.package == "8")
        return screens.contains(sectorRoutine(request), request);
    const QString routine = companyRoutine(request);
    return isSetName(request) ||
           screens.contains(routine == GroupFactSheet && isActual(request) ? FactSheet : routine, request);
}
