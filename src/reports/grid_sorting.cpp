#include "reports/grid_sorting.h"

#include "reports/screen_request.h"

#include <QSet>

bool checkForSorting(const ScreenRequest& screen)
{
    static const QSet<QString> sorted = {"FUND HOLDINGS",
                                         "RIGHTS RENUNCIATION",
                                         "STOCK SPLIT",
                                         "BUY BACK",
                                         "BOOK CLOSURE",
                                         "RECORD DATE",
                                         "NEW LISTINGS",
                                         "BOARD MEETING",
                                         "NO DELIVERY",
                                         "EX-DIVIDEND",
                                         "EX-INTEREST",
                                         "EX-RIGHTS",
                                         "EX-BONUS",
                                         "RIGHTS ANNOUNCEMENT",
                                         "BONUS ANNOUNCEMENT",
                                         "HAWALA",
                                         "CHANGE IN YEAR END",
                                         "TRADING SUSPENDED",
                                         "TRADING RESUMED",
                                         "MERGER",
                                         "AMALGAMATION",
                                         "TRF. OF UNIT / DIVISION",
                                         "NOTICES TO S.E MEMBERS",
                                         "REDEMPTION",
                                         "GENERAL NOTICE ISSUED",
                                         "CONVERSION",
                                         "DATE EXTENDED",
                                         "SHARE PRICE DATA",
                                         "SHARE HOLDING PATTERN",
                                         "QUOTED SHARES",
                                         "BANKERS",
                                         "TOP MANAGEMENT",
                                         "HISTORY",
                                         "LEVEL1",
                                         "LEVEL2",
                                         "LEVEL3",
                                         "LEVEL4",
                                         "LEVEL5",
                                         "LEVELALL",
                                         "LEVEL6",
                                         "ATTENDENCE",
                                         "REMUNERATION",
                                         "DAILY MCAP MOVEMENTS",
                                         "WEALTH UNDER MANAGEMENT",
                                         "WEALTH ENHANCEMENT",
                                         "SCREENER",
                                         "PEERSET",
                                         "SUMMARY"};
    const QString name = screen.hChild.toUpper();
    return name.trimmed().isEmpty() || screen.isFactSheet() || sorted.contains(name);
}
