#include "app/screener_tab.h"
#include "platform/controls/list_combo.h"
#include "platform/controls/nav_tree.h"
#include "platform/page/page_view.h"
#include "screener/saved/screener_tree.h"
#include "screens/tree_screens.h"
#include "shell/main_form.h"
#include "shell/selector/company_selector.h"
#include "shell/trees/sector_tree.h"
#include "shell/trees/tree_panel.h"
#include "support/database/test_session.h"
#include "support/fakes.h"

#include <gtest/gtest.h>

namespace {

// The supplier's database may differ from the sample in all that these statements change.
struct Change
{
    const char* name;
    QStringList statements;
    QStringList screens; // which then show the same
};

// Of every table that has it, whatever the name of the table.
QString inAllLayouts(const QString& fieldName)
{
    return "EXECUTE BLOCK AS DECLARE T VARCHAR(31); BEGIN "
           "FOR SELECT TRIM(RDB$RELATION_NAME) FROM RDB$RELATION_FIELDS WHERE RDB$FIELD_NAME = 'FIELDNAME' "
           "INTO T DO EXECUTE STATEMENT 'UPDATE \"' || T || '\" SET FIELDNAME = " +
           fieldName + " WHERE FIELDNAME SIMILAR TO ''\"?[[:ALNUM:]_]+\"? *'''; END";
}

const Change Changes[] = {
    {"names in brackets",
     {inAllLayouts("''['' || TRIM(FIELDNAME) || '']''")},
     {"COMPANY|FINANCE|BALANCE SHEET|6", "COMPANY|EQUITY|LATEST EQUITY|6", "COMPANY|SHARE PRICE|BULK DEALS|6",
      "COMPANY|CUSTOMISED SCREENS|BSE_DEL_VOL_DISP_FMT~BSE_DELIVERY|6|||DELIVERY DETAILS",
      "COMPANY|CUSTOMISED SCREENS|SCHEDULEFMTCAG~SCHEDULEDETCAG|6",
      "CORPORATE ACTION|CORPORATE ACTION|BOARD MEETING|6", "FACT SHEET|FACT SHEET|ACTUAL|6"}},
    {"tables in brackets",
     {"UPDATE SCHEDULEDETCAG SET FIELDFROM = '[' || FIELDFROM || ']' WHERE FIELDFROM <> ''",
      "UPDATE COMMSUBMODULES SET FIELDFROM = LOWER('[' || FIELDFROM || ']')"},
     {"COMPANY|CUSTOMISED SCREENS|SCHEDULEFMTCAG~SCHEDULEDETCAG|6", "COMMODITY|COMMODITY SHEET|PRICE|STL"}},
    {"small letters", {inAllLayouts("LOWER(FIELDNAME)")}, {"COMPANY|SHARE PRICE|BULK DEALS|6"}},
    {"periods as floating numbers",
     {"ALTER TABLE AG DROP CONSTRAINT PK_AG", "ALTER TABLE AG ALTER YRC TYPE DOUBLE PRECISION",
      "ALTER TABLE DBDBGAUD DROP CONSTRAINT PK_DBDBGAUD",
      "ALTER TABLE DBDBGAUD ALTER YRC TYPE DOUBLE PRECISION",
      "ALTER TABLE FTCOMEXPDATA_KIV DROP CONSTRAINT PK_FTCOMEXPDATA_KIV",
      "ALTER TABLE FTCOMEXPDATA_KIV ALTER YRC TYPE DOUBLE PRECISION"},
     {"COMPANY|USER TEMPLATES|FIVE YEARS|6||Over the Years", "COMPANY|GENERAL|AUDITORS|6",
      "COMPANY|CUSTOMISED SCREENS|SCHEDULEFMTOSKELDATA~SCHEDULEDETOSKELDATA|6",
      "COMMODITY|COMMODITY SHEET|EXPORTS|STL"}},
    {"two dates of holders in a quarter",
     {"INSERT INTO NEWSHPA (CO_CODE, \"DATE\", YRC, NGRTOTAL) "
      "SELECT CO_CODE, \"DATE\" - 20, YRC, NGRTOTAL / 2 FROM NEWSHPA WHERE YRC = IIF(CO_CODE = 11, 202509, "
      "202609)"},
     {"COMPANY|QX ANALYTICAL TOOL|DCF ANALYSIS|6",
      "COMPANY|CUSTOMISED SCREENS|SCHEDULEFMTXANDOL~SCHEDULEDETXANDOL|6",
      "COMPANY|CUSTOMISED SCREENS|SCHEDULEFMTTIVANE~SCHEDULEDETTIVANE|11"}},
    {"fund holdings of other groups",
     {"ALTER TABLE PFLAT DROP CONSTRAINT PK_PFLAT",
      "INSERT INTO PFLAT (MF_SCHCODE, CDATE, ENDDATE, \"GROUP\") "
      "SELECT MF_SCHCODE, CDATE, ENDDATE, 2 FROM PFLAT"},
     {"COMPANY|SHAREHOLDING PATTERN|FUND HOLDINGS|6"}},
    {"accounts without a period",
     {"INSERT INTO AG (CO_CODE, YRC, STO, NP) VALUES (6, 0, 5, 5)",
      "INSERT INTO BS1 (CO_CODE, YRC, EQC) VALUES (6, 0, 5)"},
     {"COMPANY|CUSTOMISED SCREENS|SCHEDULEFMTVANTREL~SCHEDULEDETVANTREL|6",
      "COMPANY|CUSTOMISED SCREENS|SCHEDULEFMTGUVO~SCHEDULEDETGUVO|6", "COMPANY|EQUITY|DIVIDEND HISTORY|6"}},
    {"reports in the archive alone",
     {"DELETE FROM NEWSCODE WHERE REP_TYPE IN (13, 14, 15, 17)"},
     {"SECTOR|REPORTSS|SECTOR OUTLOOK|2", "MAIN WINDOW"}},
    {"annual updates, whose columns go by their place",
     {"ALTER TABLE ANNUALUPDATE ALTER CAPTION TO TITLE", "ALTER TABLE ANNUALUPDATE ALTER RECOMM TO ADVICE",
      "ALTER TABLE ANNUALUPDATE ALTER ARTTEXT TO CONTENT"},
     {"SECTOR|REPORTSS|ANNUAL UPDATE|2"}},
    {"kinds of fact sheets, whose name comes first",
     {"ALTER TABLE FACTSHEET DROP CONSTRAINT PK_FACTSHEET", "ALTER TABLE FACTSHEET ALTER FSNAME TO NAME"},
     {"MAIN WINDOW"}},
    {"kinds of saved screens, whose columns go by their place",
     {"ALTER TABLE SCREENERCTREELIST ALTER GENERALFOLDER TO HASFOLDER"},
     {"MAIN WINDOW"}},
    {"another name on the score board",
     {"ALTER TABLE SCOREBOARD ALTER GBL TO GROSSBLOCK",
      "UPDATE FACTSHEETFMT SET FIELDNAME = 'GROSSBLOCK' WHERE FIELDNAME = 'GBL'"},
     {"FACT SHEET|FACT SHEET|ACTUAL|1-999999"}},
    {"blanks behind texts",
     {"UPDATE AMALGNEW SET ACQ_RATIO = ACQ_RATIO || '  ', ACQ_INST = ACQ_INST || '  '",
      "UPDATE COMMODITYMASTER_KIV SET COMMODITYNAME = COMMODITYNAME || '  '"},
     {"COMPANY|GENERAL|MERGERS & ACQUISITIONS|6", "SECTOR|SECTOR|ALL SECTORS MCAP|1-999999"}},
    {"numbers with so many decimals",
     {"ALTER TABLE QUOTED ADD N NUMERIC(18, 6)", "UPDATE QUOTED SET N = N_SH_HLD",
      "ALTER TABLE QUOTED DROP N_SH_HLD", "ALTER TABLE QUOTED ALTER N TO N_SH_HLD",
      "ALTER TABLE LATESTEQC ADD N NUMERIC(18, 6)", "UPDATE LATESTEQC SET N = DLYPRICE",
      "ALTER TABLE LATESTEQC DROP DLYPRICE", "ALTER TABLE LATESTEQC ALTER N TO DLYPRICE",
      "ALTER TABLE DERIVATIVES ADD N NUMERIC(9, 2)", "UPDATE DERIVATIVES SET N = STRIKE_PR",
      "ALTER TABLE DERIVATIVES DROP CONSTRAINT PK_DERIVATIVES", "ALTER TABLE DERIVATIVES DROP STRIKE_PR",
      "ALTER TABLE DERIVATIVES ALTER N TO STRIKE_PR"},
     {"COMPANY|FINANCE|INVESTMENTS|6", "COMPANY|SHARE PRICE|DERIVATIVES|6"}},
    {"days without a time",
     {"ALTER TABLE ANALYSTMEET ALTER \"DATE\" TYPE DATE"},
     {"COMPANY|RESEARCH|ANALYST MEET|6"}},
    {"columns that another table has too",
     {"ALTER TABLE LATESTEQC ADD STOHYL INTEGER", "ALTER TABLE LATESTEQC ADD NPHYL INTEGER",
      "ALTER TABLE COMPDATA ADD HOUSE INTEGER", "ALTER TABLE COMPDATA ADD SYMBOL INTEGER",
      "ALTER TABLE INDCDATA ADD OLD_CODE INTEGER", "ALTER TABLE WPIVAR ADD \"TYPE\" INTEGER"},
     {"COMPANY|QUARTERLY|RESULTS ANALYSIS|6", "COMPANY|GENERAL|BACKGROUND|6",
      "HOUSE|GENERAL|FACT SHEET|4-INDAA", "INDUSTRY|GENERAL|FACT SHEET|6-00000141",
      "COMMODITY|FACT SHEET|ALL COMMODITIES PRICE INDEX|1-999999"}},
};

// What is filled before a screen is opened.
QString shownByMainWindow()
{
    ScreenRegistry screens;
    screens.addAll();
    TMainForm form(screens);
    setUpScreenerTab(form);
    auto* sectors = form.findChild<SectorTree*>();
    if (!sectors)
        return "the main window is not whole";
    sectors->load();
    form.findChild<ScreenerTree*>()->fill();
    QStringList shown = form.selector().Combo_module->texts();
    for (const NavTree* tree : {form.trees().TvwScreener, form.trees().Sector_TreeView}) {
        for (const QTreeWidgetItem* node : tree->nodes())
            shown << node->text(0);
    }
    return shown.join('\n');
}

QString shown(const QString& screen)
{
    if (screen == "MAIN WINDOW")
        return shownByMainWindow();
    RoutingDesk desk;
    const ScreenRequest request = requestFrom(screen);
    const QString kind = request.code == "1-999999" ? "COMPANY-LISTED"
                         : request.package == "8"   ? request.module
                                                    : "COMPANY";
    const ScreenResult result = openFor({kind, request.code, "Name"}, request, desk);
    const std::unique_ptr<ReportWindow> window(result.window());
    if (!window)
        return result.message();
    QString text = textOf(*window);
    for (const PageView* page : window->findChildren<PageView*>())
        text += page->pageText();
    return text;
}

} // namespace

TEST(ChangedDatabase, ShowsWhatTheSampleShows)
{
    const FakeMessages messages;
    QHash<QString, QString> expected;
    {
        TestSession sample;
        for (const Change& change : Changes) {
            for (const QString& screen : change.screens) {
                expected.insert(screen, shown(screen));
                EXPECT_GT(expected[screen].count('\n'), 5) << screen.toStdString() << " shows nothing";
            }
        }
    }
    for (const Change& change : Changes) {
        SCOPED_TRACE(change.name);
        TestSession session;
        for (const QString& statement : change.statements)
            session->execute(statement);
        for (const QString& screen : change.screens) {
            try {
                EXPECT_EQ(shown(screen), expected[screen]) << screen.toStdString();
            } catch (const std::exception& error) {
                ADD_FAILURE() << screen.toStdString() << ": " << error.what();
            }
        }
    }
}
