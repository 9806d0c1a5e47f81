#include "reports/screen_registry.h"

namespace {

// Nodes with texts. The news of a group stand beside its folders.
const char* const Folders = "REPORTS|RESEARCH|NEWS|INDUSTRY|HOUSE|PEERSET";

const ScreenNode TextNodes[] = {
    {"", "", "NEWS", "ShowNewsReport"},
    {"COMPANY", "NEWS", "GENERAL NOTICE", "ShowCorporateEventsNotices"},
    {"COMPANY", "",
     "DIRECTOR'S REPORT|MANAGEMENT DISCUSSION|AUDITOR'S REPORT|NOTES TO ACCOUNTS|CHAIRMAN'S SPEECH|"
     "CORPORATE GOVERNANCE",
     "ShowYearlyReportPage"},
    {"COMPANY", "RESEARCH", "LIST OF COMPANIES", "OpenResearchTabSheet", "", false},
    {"COMPANY", "RESEARCH", "", "ShowResearchList"},
    {"COMPANY", "", "ANNUAL REPORT", "ShowAnnualReportPage"},
};

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowTextReport", {Folders, TextNodes});
});

} // namespace
