#include "reports/screen_nodes.h"

namespace {

// Nodes with texts: those below REPORTS, RESEARCH and NEWS.
const ScreenNode TextNodes[] = {
    {"", "", "NEWS", "ShowNewsReport"},
    {"COMPANY", "NEWS", "GENERAL NOTICE", "ShowCorporateEventsNotices"},
    {"COMPANY", "",
     "DIRECTOR'S REPORT|MANAGEMENT DISCUSSION|AUDITOR'S REPORT|NOTES TO ACCOUNTS|CHAIRMAN'S SPEECH|"
     "CORPORATE GOVERNANCE",
     "ShowYearlyReportPage"},
    {"COMPANY", "RESEARCH", "LIST OF COMPANIES", "OpenResearchTabSheet"},
    {"COMPANY", "RESEARCH", "", "ShowResearchList"},
    {"COMPANY", "", "ANNUAL REPORT", "ShowAnnualReportPage"},
};

const ScreenFile screens([](ScreenRegistry& registry) { addNodes(registry, "ShowTextReport", TextNodes); });

} // namespace
