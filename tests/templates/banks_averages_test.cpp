#include "templates/section_figures.h"

namespace {

using Figure = SectionFigure;

// Company 11 has more shares than 32 bits can count. 53 has no results for June to December 2025, no accounts
// for 2023, and is on the BSE only, 77 on the NSE. The loss of 29 has grown.
const Figure BankProfile[] = {
    {"TIVANE", 11, "", "Net Sales", "9 Months to 202509",
     "SELECT SUM(STOHYL) FROM QUARTERLY WHERE CO_CODE = 11 AND YRC IN (202503, 202506, 202509)"},
    {"TIVANE", 53, "", "Net Sales", "9 Months to 202509", "SELECT NULL FROM RDB$DATABASE"},
    {"TIVANE", 29, "Net Profit", "Growth (%)", "9 Months to 202609",
     "SELECT (1 - SUM(IIF(YRC > 202512, NPHYL, 0)) / SUM(IIF(YRC < 202512, NPHYL, 0))) * 100 FROM QUARTERLY "
     "WHERE CO_CODE = 29 AND YRC BETWEEN 202503 AND 202609 AND YRC <> 202512"},
    {"TIVANE", 6, "Consolidated Accounts", "Operating Margin (%)", "1",
     "SELECT SUM(OP) / SUM(STO) * 100 FROM CONQUARTERLY WHERE CO_CODE = 6 AND YRC > 202512"},
    {"TIVANE", 11, "Ratios", "EPS", "1",
     "SELECT SUM(Q.NPHYL) / S.NGRTOTAL * 10000000 FROM QUARTERLY Q JOIN NEWSHPA S ON S.CO_CODE = Q.CO_CODE "
     "AND S.YRC = 202609 WHERE Q.CO_CODE = 11 AND Q.YRC > 202512 GROUP BY S.NGRTOTAL"},
    {"TIVANE", 6, "Consolidated Accounts", "EPS", "1",
     "SELECT SUM(Q.NPAMI) / S.NGRTOTAL * 10000000 FROM CONQUARTERLY Q JOIN NEWSHPA S ON S.CO_CODE = "
     "Q.CO_CODE AND S.YRC = 202609 WHERE Q.CO_CODE = 6 AND Q.YRC > 202512 GROUP BY S.NGRTOTAL"},
    {"TIVANE", 6, "Consolidated Accounts", "EPS", "202603",
     "SELECT A.NPAMI / B.EQC * B.FV FROM CAG A JOIN CBS1 B ON B.CO_CODE = A.CO_CODE AND B.YRC = A.YRC WHERE "
     "A.CO_CODE = 6 AND A.YRC = 202603"},
    {"TIVANE", 11, "Share Price & Related Details", "No. of Shares", "1",
     "SELECT NGRTOTAL FROM NEWSHPA WHERE CO_CODE = 11 AND YRC = 202609"},
    {"TIVANE", 11, "Details Required for Fund Flow", "Increase in Investment", "2",
     "SELECT N.INVEST - M.INVSUB - M.INVGROUP - B.INVEST + C.INVSUB + C.INVGROUP FROM AG N JOIN BS1 M ON "
     "M.CO_CODE = N.CO_CODE AND M.YRC = N.YRC JOIN AG B ON B.CO_CODE = N.CO_CODE AND B.YRC = 202403 JOIN BS1 "
     "C ON C.CO_CODE = B.CO_CODE AND C.YRC = B.YRC WHERE N.CO_CODE = 11 AND N.YRC = 202503"},
    {"TIVANE", 53, "Details Required for Fund Flow", "Increase in Total Debts", "3",
     "SELECT NULL FROM RDB$DATABASE"},
    {"TIVANE", 53, "", "Indicative Avg. Value Rs. Cr. (Least of all value and 50% of the same)", "3",
     "SELECT MINVALUE(MBAVGVOL, QBAVGVOL, HBAVGVOL, YBAVGMVOL) * (SELECT MINVALUE(L.DLYPRICE, "
     "AVG(P.\"CLOSE\")) "
     "FROM LATESTEQC L JOIN DLYPRICEBSE P ON P.CO_CODE = L.CO_CODE AND P.\"DATE\" > '6/30/2026' WHERE "
     "L.CO_CODE = 53 GROUP BY L.DLYPRICE) / 2e7 FROM AVGVOL WHERE CO_CODE = 53"},
    {"TIVANE", 77, "Competitors Name :", "Market Capitalization*", "Samudraketu Instruments Ltd-202603",
     "SELECT NSEMCAP FROM LATESTEQC WHERE CO_CODE = 77"},
    {"TIVANE", 107, "Competitors Name :", "Sales", "Arunavihari Gears Ltd-202503", // founded in 2024
     "SELECT STO - EXD FROM AG WHERE CO_CODE = 107 AND YRC = 202503"},
    {"TIVANE", 47, "Competitors Name :", "Sales", "Shilpakunda Céramiques Ltd-202603", // has no price
     "SELECT STO - EXD FROM AG WHERE CO_CODE = 47 AND YRC = 202603"},
    {"TIVANE", 11, "Competitors Name :", "Promoter Holding (%)", "Neeladhvani Bank Ltd-202503",
     "SELECT PPFSUBTOT + PPMSUBTOT FROM NEWSHPA WHERE CO_CODE = 11 AND YRC = 202503"},
};
INSTANTIATE_TEST_SUITE_P(BankProfile, SectionFigures, testing::ValuesIn(BankProfile));

// The shares of company 6 were split in 2023. 35 is unlisted.
const Figure Averages[] = {
    {"WELKRA", 11, "Valuation", "Price to Earnings", "Median",
     "SELECT FIRST 1 SKIP 2 R.PE FROM (SELECT PE FROM RATIOS WHERE CO_CODE = 11 AND YRC BETWEEN 202203 AND "
     "202503 UNION ALL SELECT L.DLYPRICE / A.EPS FROM LATESTEQC L JOIN AG A ON A.CO_CODE = L.CO_CODE AND "
     "A.YRC "
     "= 202603 WHERE L.CO_CODE = 11) R ORDER BY R.PE"},
    {"WELKRA", 35, "Valuation", "Enterprise Value to Net Sales", "Mar2026", "SELECT NULL FROM RDB$DATABASE"},
    {"WELKRA", 6, "Valuation", "Price to Earnings", "8",
     "SELECT L.DLYPRICE / (SUM(Q.NPHYL) / L.LATEQC * L.FV) FROM QUARTERLY Q JOIN LATESTEQC L ON L.CO_CODE = "
     "Q.CO_CODE WHERE Q.CO_CODE = 6 AND Q.YRC > 202509 GROUP BY L.DLYPRICE, L.LATEQC, L.FV"},
    {"WELKRA", 53, "Valuation", "Price to Earnings", "8", "SELECT NULL FROM RDB$DATABASE"},
    {"WELKRA", 6, "", "EPS less Other Income, the Same", "Mar2026",
     "SELECT (POWER((N.NP - N.OTHINC) / ((B.NP - B.OTHINC) / C.EQC * C.FV / H.FACTOR) / M.EQC * M.FV, 0.2) - "
     "1) * 100 FROM AG N JOIN BS1 M ON M.CO_CODE = N.CO_CODE AND M.YRC = N.YRC JOIN AG B ON B.CO_CODE = "
     "N.CO_CODE AND B.YRC = 202203 JOIN BS1 C ON C.CO_CODE = B.CO_CODE AND C.YRC = B.YRC JOIN HILOW H ON "
     "H.CO_CODE = B.CO_CODE AND H.YRC = B.YRC WHERE N.CO_CODE = 6 AND N.YRC = 202603"},
    {"WELKRA", 6, "", "Other Creditors (Days of Production Cost)", "Mar2024",
     "SELECT (SELECT AVG(OTHSDC) FROM BS2 WHERE CO_CODE = 6 AND YRC IN (202303, 202403)) / (A.RMC + A.PFC + "
     "A.EMC + A.DEPN + L.DIRREM + L.OTHMFGEXP + L.INSURE - P.CSTKWIP + P.OSTKWIP) * 365 FROM AG A JOIN PL1 P "
     "ON P.CO_CODE = A.CO_CODE AND P.YRC = A.YRC JOIN PL2 L ON L.CO_CODE = A.CO_CODE AND L.YRC = A.YRC WHERE "
     "A.CO_CODE = 6 AND A.YRC = 202403"},
    {"WELKRA", 53, "", "Debt to Operating Profit", "Mar2024", "SELECT NULL FROM RDB$DATABASE"},
    {"WELKRA", 6, "Less: Tax", "Free Cash Flow", "Mar2026",
     "SELECT (N.GP + N.\"INT\" - N.OTHINC - N.TAX - N.FBTAX - N.DEFTAX - (N.NWCAP - N.CASH - N.DTAXCA + "
     "N.DTAXCL - B.NWCAP + B.CASH + B.DTAXCA - B.DTAXCL) - (N.GBL + N.CWIP - B.GBL - B.CWIP)) * 10 FROM AG N "
     "JOIN AG B ON B.CO_CODE = N.CO_CODE AND B.YRC = 202503 WHERE N.CO_CODE = 6 AND N.YRC = 202603"},
    {"WELKRA", 53, "", "Net Sales", "TTM",
     "SELECT SUM(STOHYL) * 10 FROM QUARTERLY WHERE CO_CODE = 53 AND YRC > 202509"},
    {"WELKRA", 6, "", "EPS less Other Income (Rs.)", "Sep2026",
     "SELECT (NPHYL - OINCHYL) / EQCHYL * FVHYL FROM QUARTERLY WHERE CO_CODE = 6 AND YRC = 202609"},
    {"WELKRA", 6, "", "Net Sales", "YOY Growth",
     "SELECT (N.STOHYL / B.STOHYL - 1) * 100 FROM QUARTERLY N JOIN QUARTERLY B ON B.CO_CODE = N.CO_CODE AND "
     "B.YRC = 202509 WHERE N.CO_CODE = 6 AND N.YRC = 202609"},
    {"WELKRA", 53, "", "Net Sales", "YOY Growth", "SELECT NULL FROM RDB$DATABASE"},
};
INSTANTIATE_TEST_SUITE_P(Averages, SectionFigures, testing::ValuesIn(Averages));

} // namespace
