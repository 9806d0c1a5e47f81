/*
 * Checks the segment screens, those of results by period and those of yearly finance, cell by cell
 * against the database. A test supplies recordOf, which turns the period of a column into the
 * condition for its record; checkRows uses it for the rows of the layout and checkSegments for the
 * rows that open below one of them. checkRows has to come first, as it counts on a grid with
 * nothing opened. The remaining checks cover switching between views, the order of years,
 * currencies and missing data.
 */
#include "finance/finance_fixture.h"
#include "finance/segment_figure.h"

#include "core/figures/periods.h"
#include "platform/text/format_number.h"
#include "reports/window_money.h"

namespace {

using SegmentScreens = FinanceScreens;

// A row that opens, and in which columns of which table its segments stand.
struct Item
{
    const char* caption;
    const char* names;
    const char* figures;
    // What is added to the prefix of the yearly tables: CA makes FINSEGCA out of FINSEG. Results
    // leave it empty, since there the caller passes the whole table name.
    const char* table = "";
};

// Opens a row: the segments add up to it, and each stands below its own name and period.
void checkSegments(GridWindow* window, const Item& item, const std::function<QString(int period)>& recordOf,
                   const QString& table)
{
    SCOPED_TRACE(item.caption);
    const GridDocument& grid = window->ProfGrid1->document();
    const int parent = grid.findRow(QString(item.caption), 0);
    ASSERT_GT(parent, 0);
    // Stands in for the user activating the caption. The segments are rows of the grid only after
    // this, so the last child is looked up afterwards.
    emit window->ProfGrid1->cellActivated(0, parent);
    const int last = grid.lastChildRow(parent);
    EXPECT_GT(last, parent);
    for (int col = 1; col < grid.colCount(); ++col) {
        double sum = 0;
        for (int row = parent + 1; row <= last; ++row) {
            const QString name = grid.text(0, row).trimmed();
            // Segments may change places between records, so the figure is looked up by name and
            // not by number. A segment that a period doesn't have must leave its cell empty.
            EXPECT_EQ(grid.text(col, row), segmentFigure(table, item.names, item.figures, name,
                                                         recordOf(grid.colData(col).period)))
                << name.toStdString() << " " << grid.text(col, 0).toStdString();
            sum += grid.number(col, row).value_or(0);
        }
        // The fallback of -1 makes a parent without a number fail when its segments are empty too
        // and add up to 0. The tolerance absorbs the rounding of binary fractions.
        EXPECT_NEAR(sum, grid.number(col, parent).value_or(-1), .001) << grid.text(col, 0).toStdString();
    }
}

// Every row of the layout, as the database has it.
void checkRows(const GridWindow* window, const QString& layout, const QString& table,
               const std::function<QString(int period)>& recordOf)
{
    const GridDocument& grid = window->ProfGrid1->document();
    TRecordSet rows = g_Connection->select("SELECT * FROM " + layout + " ORDER BY ROWNO");
    // One row of headings and one for each row of the layout; an opened row would add its segments
    // and break the count.
    ASSERT_EQ(grid.rowCount(), 1 + rows.RecordCount());
    for (; !rows.Eof(); rows.MoveNext()) {
        // Some layouts name a table for each row, and then the argument isn't used. The yearly
        // test passes an empty one for that reason.
        const QString from = rows.HasField("FIELDFROM") ? rows.FieldByNameAsString("FIELDFROM") : table;
        for (int col = 1; col < grid.colCount(); ++col) {
            const Value figure =
                g_Connection->selectValue("SELECT \"" + rows.FieldByNameAsString("FIELDNAME") + "\" FROM " +
                                          from + " WHERE " + recordOf(grid.colData(col).period));
            // RowNo doubles as the row of the grid, where row 0 is the headings, so the first
            // record has to count as 1.
            EXPECT_EQ(grid.text(col, rows.RowNo), formatNumber(figure.toDouble(), u"0.00"))
                << rows.FieldByNameAsString("DISPLAYNAME").toStdString() << " "
                << grid.text(col, 0).toStdString();
        }
    }
}

QStringList periodHeadings(const GridWindow* window)
{
    QStringList texts;
    for (int col = 1; col < window->ProfGrid1->document().colCount(); ++col)
        texts << window->ProfGrid1->document().text(col, 0);
    return texts;
}

TEST_F(SegmentScreens, ResultsOpenFromThoseOfTheCompanyAndLeadBack)
{
    const struct
    {
        int company;
        const char* parent;
        const char* screen;
        int kind;
        // Periods come in pairs, each with the one a year before. For company 23, a pair starts
        // with the newest period not yet shown: 202606 is missing, so 202506 has no partner above
        // it and opens a pair with 202406, and 202409 does so with 202309.
        QStringList headings;
    } cases[] = {
        {17,
         "QUARTERLY",
         "REPORTED",
         1, // segments end, begin and change places
         {"2nd Qtr 202609", "2nd Qtr 202509", "1st Qtr 202606", "1st Qtr 202506", "4th Qtr 202603",
          "4th Qtr 202503", "3rd Qtr 202512", "3rd Qtr 202412"}},
        {23,
         "QUARTERLY",
         "REPORTED",
         1, // nothing told for June 2026
         {"3rd Qtr 202609", "3rd Qtr 202509", "1st Qtr 202603", "1st Qtr 202503", "4th Qtr 202512",
          "4th Qtr 202412", "2nd Qtr 202506", "2nd Qtr 202406", "3rd Qtr 202409", "3rd Qtr 202309"}},
        {11,
         "HALF YEARLY",
         "REPORTED",
         1,
         {"1st Half 202609", "1st Half 202509", "2nd Half 202603", "2nd Half 202503"}},
        {59,
         "FULL YEARLY",
         "REPORTED",
         3,
         {"Full Year 202603", "Full Year 202503", "Full Year 202403", "Full Year 202303"}},
        {71, "9 MONTHS", "REPORTED", 1, {"202512", "202412", "202312", "202212"}},
        {6,
         "QUARTERLY",
         "CONSOLIDATED RESULTS",
         2,
         {"2nd Qtr 202609", "2nd Qtr 202509", "1st Qtr 202606", "1st Qtr 202506", "4th Qtr 202603",
          "4th Qtr 202503", "3rd Qtr 202512", "3rd Qtr 202412"}},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(QString("%1 %2").arg(expected.company).arg(expected.parent).toStdString());
        auto* window = dynamic_cast<TFrmBsPL*>(openBelow(expected.parent, expected.screen, expected.company));
        ASSERT_TRUE(window);
        const std::string reported = plain(window);
        choose(window, "CmbDetail", SegmentCaption(expected.kind));
        go(window);
        EXPECT_EQ(periodHeadings(window), expected.headings);
        EXPECT_TRUE(window->windowTitle().contains(" - " + SegmentCaption(expected.kind) + " - "));
        const std::string closed = plain(window);
        // RTYPE is the first character of the parent's name, such as Q for QUARTERLY or 9 for 9
        // MONTHS.
        const auto recordOf = [&](int period) {
            return QString("CO_CODE = %1 AND YRC = %2 AND SEGTYPE = %3 AND RTYPE = '%4'")
                .arg(expected.company)
                .arg(period)
                .arg(expected.kind)
                .arg(expected.parent[0]);
        };
        const bool isConsolidated = QString(expected.screen) != "REPORTED";
        const QString table = isConsolidated ? "CONSEGMENTRESULT" : "SEGMENTRESULT";
        checkRows(window, isConsolidated ? "CON_SEGMENT_FMT" : "SEGMENT_FMT", table, recordOf);
        for (const Item& item : {Item{"Revenue from Operations", "STOSEG", "STO"},
                                 Item{"Profit/Loss Before Interest and Tax", "PBTSEG", "PBT"},
                                 Item{"Capital Employed in Segment", "CAPSEG", "CAP"}}) {
            checkSegments(window, item, recordOf, table);
            // Closes the row again, so that the grid can be compared with its closed state after
            // the loop.
            click(window, item.caption);
        }
        EXPECT_EQ(plain(window), closed);
        choose(window, "CmbDetail", "Reported");
        go(window);
        EXPECT_EQ(plain(window), reported);
        EXPECT_FALSE(window->windowTitle().contains("Segment"));
        delete window;
    }
}

TEST_F(SegmentScreens, YearsStandInTheOrderThatTheUserWants)
{
    const MoneyView dollars = loadMoneyView(*g_Connection, "S1", "Mn.");
    for (const auto& [company, screen] : {std::pair(17, "SEGMENT FINANCE"), std::pair(53, "SEGMENT FINANCE"),
                                          std::pair(6, "CONSOLIDATED SEGMENT")}) {
        SCOPED_TRACE(company);
        const QString prefix = company == 6 ? "CONSEG" : "FINSEG";
        // The copy is named anew because C++17 doesn't let a lambda capture a structured binding.
        const auto recordOf = [company = company](int year) {
            return QString("CO_CODE = %1 AND YRC = %2 AND SEGTYPE = 1").arg(company).arg(year);
        };
        QStringList newestFirst;
        for (const char* order : {"Desc", "Asc"}) {
            // Set before the window opens. Desc has to be the first pass, as it supplies the order
            // that the reversed years of the Asc pass are compared with.
            g_FinSortOrder = order;
            TFrmBsPL* window = open(company, screen);
            ASSERT_TRUE(window);
            QStringList years = periodHeadings(window);
            EXPECT_EQ(years.size(), 5);
            if (order == QString("Desc"))
                newestFirst = years;
            else
                std::reverse(years.begin(), years.end());
            EXPECT_EQ(years, newestFirst);
            EXPECT_TRUE(years.first().startsWith("202603(12)"));

            checkRows(window, company == 6 ? "CON_SEGMENT_DISP_FMT" : "SEGMENT_DISP_FMT", {}, recordOf);
            for (const Item& item : {Item{"Revenue from Operations", "STOSEG", "STO"},
                                     Item{"Profit/Loss Before Interest and Tax", "STOSEG", "PBIT"},
                                     Item{"Segment Assets", "STOSEG", "SASS", "CA"},
                                     Item{"Segment Liabilities", "STOSEG", "SLIAB", "CA"}})
                checkSegments(window, item, recordOf, prefix + item.table);
            const GridDocument& grid = window->document();
            const std::string rupees = plain(window);
            changeMoney(*window, dollars);
            // The row is still open from the checks above, so the next one is its first segment.
            const int row = grid.findRow(u"Revenue from Operations", 0) + 1;
            for (int col = 1; col < grid.colCount(); ++col) {
                const std::optional<double> stored = grid.baseNumber(col, row);
                const int year = grid.colData(col).period;
                // Each year has its own rate, and the factor of ten turns crores into millions:
                // 850 at a rate of 85 is 10 crores, shown as 100.00. The stored number stays in
                // rupees, whatever is shown.
                EXPECT_EQ(grid.text(col, row),
                          stored ? formatNumber(*stored / *dollars.rateFor(year) * 10, u"0.00") : "");
            }
            changeMoney(*window, MoneyView());
            EXPECT_EQ(plain(window), rupees);
            delete window;
        }
    }
}

TEST_F(SegmentScreens, OtherYearsAndKindsOfOneCompany)
{
    // One table lacks a year, the other one has nothing for a row.
    g_Connection->execute("DELETE FROM FINSEGCA WHERE CO_CODE = 59 AND YRC = 202503 AND SEGTYPE = 3");
    g_Connection->execute("UPDATE FINSEG SET ISR = NULL WHERE CO_CODE = 59 AND YRC = 202603");
    TFrmBsPL* window = open(59, "SEGMENT FINANCE");
    EXPECT_EQ(window->choice("CmbDetail"), "Segment Product");
    choose(window, "CmbDetail", "Segment Mixed");
    go(window);
    EXPECT_EQ(window->choice("CmbDetail"), "Segment Mixed");
    EXPECT_TRUE(figures(window, "Less/Add: Inter Segment Revenue").startsWith("0.00 "));
    const GridDocument& grid = window->document();
    const int assets = grid.findRow(u"Segment Assets", 0);
    // A missing record leaves the cell blank, unlike the empty field above, which reads 0.00. The
    // year after the gap must still stand in its own column.
    EXPECT_EQ(grid.text(2, assets), "");
    EXPECT_EQ(
        grid.text(3, assets),
        formatNumber(g_Connection
                         ->selectValue("SELECT CASASS FROM FINSEGCA WHERE CO_CODE = 59 AND YRC = 202403 "
                                       "AND SEGTYPE = 3")
                         .toDouble(),
                     u"0.00"));
    click(window, "Revenue from Operations");
    EXPECT_GT(grid.findRow(u"Formulations - Exports", 0), 0);

    // A segment that began later has nothing in the years before.
    for (const bool isSplit : {false, true}) {
        g_SplitScreens = isSplit;
        window = open(17, "SEGMENT FINANCE");
        click(window, "Revenue from Operations");
        // The blank in front keeps figures such as 10.00 from matching. Years without the segment
        // read 0.00 only on split screens.
        EXPECT_EQ(figures(window, "Speciality Chemicals").contains(" 0.00"), isSplit);
        delete window;
    }

    EXPECT_EQ(open(65, "SEGMENT FINANCE"), nullptr);
    // The whole list is compared, so a second message would fail as well.
    EXPECT_EQ(messages.texts(), QStringList("No Data Found"));
}

TEST_F(SegmentScreens, ASegmentWithoutAFigureSaysSo)
{
    // Only the figure is emptied. The name in STOSEG1 stays, so the segment still gets a row when
    // its parent opens.
    g_Connection->execute("UPDATE SEGMENTRESULT SET STO1 = NULL WHERE CO_CODE = 41");
    TFrmBsPL* window = open(ScreenTest::requestFor(41, "QUARTERLY", "REPORTED"));
    choose(window, "CmbDetail", "Segment Product");
    go(window);
    click(window, "Revenue from Operations");
    EXPECT_EQ(figures(window, "Banking & Insurance"), "no");
}

} // namespace
