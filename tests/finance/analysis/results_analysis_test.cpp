/*
 * Analysis screens are opened for companies of the test database, and what their grids show is
 * compared with figures the tests work out by their own SQL. For the main rows, recordOf builds a
 * record of one or more periods, figureOf evaluates an expression on it, and expectFigure or
 * expectChange compares the result with the cell. Segment blocks go through segmentValue and
 * checkBlocks instead. A missing figure travels as nullopt and must appear as a blank, a dash or
 * N.A. Periods are numbers of year and month, such as 202609, and the expectations are tied to
 * that as the latest quarter.
 */
#include "finance/finance_fixture.h"
#include "finance/segment_figure.h"
#include "support/expected_log.h"

namespace {

using ResultsAnalysis = FinanceScreens;

// The results of some periods together, as one record: each column a sum, but for what there is at their end.
QString recordOf(const QString& table, int company, const QList<int>& periods)
{
    // These columns are amounts at a point in time, so adding quarters would count the same
    // capital repeatedly. MAX takes one of the values instead, and for a single period that is
    // simply the value itself.
    static const QStringList levels{"EQC", "EQCHYL", "CAPADEQ"};
    // FIRST 0 fetches the column list without any rows. Float columns keep their own names after
    // the summing, so an expression written for the table also works on the summed record. A ratio
    // is then worked out from the sums, not summed itself.
    const TRecordSet columns = g_Connection->select("SELECT FIRST 0 * FROM " + table);
    QStringList sums, codes;
    for (int i = 0; i < columns.FieldCount(); ++i) {
        const QString name = '"' + columns.FieldName(i) + '"';
        if (columns.FieldType(i) == ftFloat)
            sums << (levels.contains(columns.FieldName(i)) ? "MAX(" : "SUM(") + name + ") AS " + name;
    }
    for (const int period : periods)
        codes << QString::number(period);
    // Without the HAVING, a missing quarter would go unnoticed and the rest would pass for the
    // whole. With 202609 and 202606 asked for and just one of them there, the count is 1 instead
    // of 2 and no record results. The join names the company by number because the inner select
    // passes on nothing but the float columns.
    return QString("(SELECT %1 FROM %2 WHERE CO_CODE = %3 AND YRC IN (%4) HAVING COUNT(*) = %5) D "
                   "LEFT JOIN LATESTEQC L ON L.CO_CODE = %3")
        .arg(sums.join(", "), table)
        .arg(company)
        .arg(codes.join(", "))
        .arg(periods.size());
}

// The expression goes into the SQL as it stands, so it may be a single column or a calculation
// over several, and may also use columns of LATESTEQC.
std::optional<double> figureOf(const QString& expression, const QString& record)
{
    const Value figure = g_Connection->selectValue("SELECT " + expression + " FROM " + record);
    return figure.isNull() ? std::nullopt : std::optional(figure.toDouble());
}

// Figures agree but for their last digit: some follow from others as these are shown.
void expectFigure(const QString& shown, const std::optional<double>& figure, double tolerance = .011)
{
    // The default tolerance lets the second decimal differ by one, with a little over for binary
    // rounding.
    if (figure)
        EXPECT_NEAR(shown.toDouble(), *figure, tolerance) << shown.toStdString();
    else
        EXPECT_TRUE(shown == "-" || shown == "N.A" || shown.isEmpty()) << shown.toStdString();
}

// No change can be given if either figure is missing, or if something grew out of nothing. Nothing
// after nothing counts as a change of 0, and growth is cut off at 999.
void expectChange(const QString& shown, const std::optional<double>& now, const std::optional<double>& before)
{
    if (!now || !before || (std::abs(*before) < 1e-6 && std::abs(*now) > 1e-6))
        return expectFigure(shown, std::nullopt);
    // Dividing by the absolute value keeps the sign meaningful after a loss: from -50 to 50 is (50
    // + 50) / 50 * 100 = 200, a rise.
    const double size = std::abs(*before);
    const double change = size < 1e-6 ? 0 : std::min(999., (*now - *before) / size * 100);
    // The tolerance grows as the base shrinks. If both figures are off by .01, the change is off
    // by up to (1 + now / before) / size, which is at most (2 + change / 100) / size. For a change
    // of 100 that adds 3 / 200 = .015 on a base of 200, but 6 on a base of .5. A change of 0 from
    // nothing, or one cut off at 999, gets no such allowance.
    expectFigure(shown, change,
                 .011 + (size < 1e-6 || change == 999 ? 0 : (2 + std::abs(change) / 100) / size));
}

// What one grid column should hold: the listed periods of a table taken together as one record.
struct Column
{
    QString table;
    QList<int> periods; // none: a change between the two columns before
};

TEST_F(ResultsAnalysis, ShowsQuartersYearsAndTheYearSoFar)
{
    // The year so far lists its quarters from the latest back to the first after the year's end.
    // Company 23 closes its year in December, so it has three of them where the others have two.
    const struct
    {
        int company;
        const char* screen;
        const char* layout;
        const char* prefix;
        QList<int> yearSoFar; // none: it has just begun, or is over
        int year;
        int quarterBefore;
    } cases[] = {
        {6, "RESULTS ANALYSIS", "RESULTS_ANALYSIS_FMT", "", {202609, 202606}, 202603, 202606},
        {23, "RESULTS ANALYSIS", "RESULTS_ANALYSIS_FMT", "", {202609, 202606, 202603}, 202512, 202606},
        {29, "RESULTS ANALYSIS", "RESULTS_ANALYSIS_FMT", "", {202609, 202606}, 202603, 202606},
        {53, "RESULTS ANALYSIS", "RESULTS_ANALYSIS_FMT", "", {202609, 202606}, 202503, 202606},
        {11, "RESULT ANALYSIS (BANKS)", "BANKRESULTS_ANALYSIS_FMT", "", {202609, 202606}, 202603, 202606},
        {59,
         "RESULTS ANALYSIS CONSOLIDATED",
         "CONRESULTS_ANALYSIS_FMT",
         "CON",
         {202609, 202606},
         202603,
         202606},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(QString("%1 %2").arg(expected.company).arg(expected.screen).toStdString());
        const GridWindow* window = openBelow("QUARTERLY", expected.screen, expected.company);
        ASSERT_TRUE(window);
        const GridDocument& grid = window->ProfGrid1->document();
        // The prefix turns the table names into those of the consolidated results, CONQUARTERLY
        // and CONHY3.
        const QString quarters = QString(expected.prefix) + "QUARTERLY",
                      years = QString(expected.prefix) + "HY3";
        QList<int> yearBefore;
        // Taking off 100 leaves the month and goes back one year: 202609 becomes 202509.
        for (const int quarter : expected.yearSoFar)
            yearBefore << quarter - 100;
        // Five groups of three, each a period, the same one a year earlier and the change between
        // them. Entry i describes grid column i + 1, as column 0 holds the captions, so the order
        // here must be that of the screen.
        const Column columns[] = {{quarters, {202609}},
                                  {quarters, {202509}},
                                  {},
                                  {quarters, expected.yearSoFar},
                                  {quarters, yearBefore},
                                  {},
                                  {years, {expected.year}},
                                  {years, {expected.year - 100}},
                                  {},
                                  {quarters, {202409}},
                                  {quarters, {202309}},
                                  {},
                                  {quarters, {expected.quarterBefore}},
                                  {quarters, {expected.quarterBefore - 100}},
                                  {}};
        // The layout table drives the check: its FIELDNAME is the expression to evaluate, and rows
        // without one have no figures to compare.
        TRecordSet rows = g_Connection->select(
            QString("SELECT * FROM %1 WHERE FIELDNAME IS NOT NULL ORDER BY ROWNO").arg(expected.layout));
        for (; !rows.Eof(); rows.MoveNext()) {
            SCOPED_TRACE(rows.FieldByNameAsString("DISPLAYNAME").toStdString());
            // The grid has a heading row on top, so layout row 0 is grid row 1.
            const int row = rows.FieldByNameAsInteger("ROWNO") + 1;
            QList<std::optional<double>> figures;
            for (int i = 0; i < 15; ++i) {
                SCOPED_TRACE(i);
                if (columns[i].periods.isEmpty()) {
                    expectChange(grid.text(i + 1, row), figures.at(i - 2), figures.at(i - 1));
                    // The placeholder keeps the list in step with the columns. The change in entry
                    // 5, for example, finds its two figures at 3 and 4.
                    figures << std::nullopt;
                    continue;
                }
                figures << figureOf(rows.FieldByNameAsString("FIELDNAME"),
                                    recordOf(columns[i].table, expected.company, columns[i].periods));
                expectFigure(grid.text(i + 1, row), figures.last());
            }
        }
        delete window;
    }
}

// The blocks of segments below an analysis, and which columns have single quarters and years.
struct SegmentScreen
{
    const char* name;
    // The order matters, since checkBlocks goes by position: sales, profit and capital are read as
    // they are, then follow profit to sales and profit to capital.
    QStringList blocks;
    // These are grid column numbers, not periods; the period is read from the heading above the
    // column.
    QList<int> quarters;
    QList<int> years;
    int yearSoFar; // 0: none
};

const SegmentScreen SegmentScreens[] = {
    {"RESULTS ANALYSIS",
     {"Sales", "PBIT", "Capital Employed", "PBIT Margin(%)", "ROCE(%)"},
     {1, 2},
     {9, 10},
     5},
    {"RESULTS ANALYSIS(A)",
     {"Revenues", "EBIT", "Capital Employed", "EBITM", "ROCE(%)"},
     {1, 2, 4},
     {6, 7},
     9},
    {"RESULTS ANALYSIS(AA)",
     {"Revenues", "EBIT", "Capital Employed", "EBITM", "ROCE(%)"},
     {1, 2, 3, 4, 5, 6, 7, 8},
     {},
     0},
    {"FORMAT ANALYSIS", {"Sales", "PBIT", "Capital Employed", "PBIT(%)", "ROCE(%)"}, {1, 2, 3, 4, 5}, {}, 0},
};

// What the three items of a segment are in one column; a text for the total of all.
std::optional<double> segmentValue(int company, int item, const QString& segment, const QString& condition)
{
    const std::pair<const char*, const char*> columns[] = {
        {"STOSEG", "STO"}, {"PBTSEG", "PBT"}, {"CAPSEG", "CAP"}};
    const char* const totals[] = {"STO", "PBT", "CAPEMP"};
    const QString record = QString("CO_CODE = %1 AND SEGTYPE = 1 AND ").arg(company) + condition;
    // The total has columns of its own and isn't added up from the segments, so this also shows
    // that the screen takes the stored one.
    if (segment == "TOTAL") {
        const Value total = g_Connection->selectValue(
            QString("SELECT %1 FROM SEGMENTRESULT WHERE ").arg(totals[item]) + record);
        return total.isNull() ? std::nullopt : std::optional(total.toDouble());
    }
    const QString figure =
        segmentFigure("SEGMENTRESULT", columns[item].first, columns[item].second, segment, record);
    return figure.isEmpty() ? std::nullopt : std::optional(figure.toDouble());
}

// Walks down the five blocks in order and compares the cells of single quarters and years, from
// the first segment of a block to its TOTAL.
void checkBlocks(const GridDocument& grid, const SegmentScreen& screen, int company)
{
    int title = grid.findRow(u"SEGMENT RESULTS", 0);
    if (title < 0)
        title = grid.findRow(u"SEGMENTS", 0);
    // A failed ASSERT leaves this function alone, and the calling test goes on.
    ASSERT_GT(title, 0);
    // Some screens repeat the periods in a heading of the section's own, two rows below its title.
    // Otherwise they stand in the last fixed row of the grid.
    const bool hasHeadings = grid.text(0, title + 2) == "Segments";
    const int headings = hasHeadings ? title + 2 : grid.fixedRows() - 1;
    int row = title;
    for (int block = 0; block < 5; ++block) {
        // The search goes on from the row last read, so a caption that also occurs further up
        // isn't taken for this block's.
        row = grid.findRow(screen.blocks.at(block), 0, row);
        ASSERT_GT(row, title);
        QString segment;
        // Nothing but TOTAL ends the loop, so a block has to close with that row.
        while (segment != "TOTAL") {
            segment = grid.text(0, ++row).trimmed();
            SCOPED_TRACE((screen.blocks.at(block) + ": " + segment).toStdString());
            for (const int col : screen.quarters + screen.years) {
                // A year and its last quarter can have the same YRC. RTYPE tells them apart: F for
                // the year, Q for the quarter.
                const QString condition =
                    QString("YRC = %1 AND RTYPE = '%2'")
                        .arg(grid.text(col, headings), screen.years.contains(col) ? "F" : "Q");
                const auto value = [&](int item) { return segmentValue(company, item, segment, condition); };
                // The last two blocks start from the profit and divide it by sales or by capital.
                // A profit of 12 on sales of 80 gives 15, and on capital of 60 it gives 20. If the
                // base is missing there is no ratio, even where a profit is known.
                std::optional<double> expected = value(block < 3 ? block : 1);
                if (const std::optional<double> base = block < 3 ? std::nullopt : value(block == 3 ? 0 : 2))
                    expected = expected ? std::optional(*expected / *base * 100) : std::nullopt;
                else if (block >= 3)
                    expected.reset();
                expectFigure(grid.text(col, row), expected);
            }
        }
    }
}

// A year of nine months beside one of twelve.
TEST_F(ResultsAnalysis, OnlyWhatAddsUpOverTimeIsComparedAsOfTwelveMonths)
{
    const Transaction undone(*g_Connection); // for the tests that follow
    g_Connection->execute("UPDATE HY3 SET NOM = 9 WHERE CO_CODE = 6 AND YRC = 202603");
    // After the screen's name come the column of the latest year and the column with the change in
    // the segments' yearly figures.
    for (const auto& [screen, year, segmentChange] :
         {std::tuple("RESULTS ANALYSIS", 7, 12), {"RESULTS ANALYSIS(A)", 6, 8}}) {
        const GridDocument& grid = openBelow("QUARTERLY", screen, 6)->ProfGrid1->document();
        ASSERT_EQ(grid.text(year, 1), "202603");
        // Nine months of sales count for 12 / 9 as much in the comparison: 90 after 100 is a rise
        // of 20, not a fall of 10. Profit to capital grows likewise, as just its upper part builds
        // up over time. Capital itself doesn't, and in profit to sales the factor cancels out.
        for (const auto& [caption, times] : {std::pair(u"Net Sales", 12 / 9.),
                                             {u"Net Profit to Latest Equity Capital (%)", 12 / 9.},
                                             {u"Equity Capital", 1.},
                                             {u"Net Profit to Net Sales (%)", 1.}}) {
            const int row = grid.findRow(caption, 0);
            const double now = grid.text(year, row).toDouble(), before = grid.text(year + 1, row).toDouble();
            // The year's own column still shows the nine months as they are; just the change is
            // scaled. The wider tolerance is needed because it is worked out here from rounded
            // figures.
            EXPECT_NEAR(grid.text(year + 2, row).toDouble(), (now * times / before - 1) * 100, .1)
                << screen << " " << QStringView(caption).toString().toStdString();
        }
        // TOTAL occurs in several blocks, so the search for it starts at the caption of the right
        // one. Scaled by 12 / 9, even unchanged capital would show a rise of 33.3, well above the
        // limit of 20.
        const int capital = grid.findRow(u"TOTAL", 0, grid.findRow(u"Capital Employed", 0));
        EXPECT_LT(grid.text(segmentChange, capital).toDouble(), 20) << screen;
    }
}

TEST_F(ResultsAnalysis, SegmentsStandBelowTheirNameAndPeriod)
{
    // Segments that end, begin and change places; a quarter without any; losses; ten of them.
    for (const int company : {17, 23, 29, 71}) {
        for (const SegmentScreen& screen : SegmentScreens) {
            SCOPED_TRACE(QString("%1 %2").arg(company).arg(screen.name).toStdString());
            const GridWindow* window = openBelow("QUARTERLY", screen.name, company);
            ASSERT_TRUE(window);
            const GridDocument& grid = window->ProfGrid1->document();
            checkBlocks(grid, screen, company);
            if (screen.yearSoFar > 0) {
                // Three searches build on each other: the section, the block within it, and that
                // block's TOTAL.
                const auto soFar = [&](int block) {
                    const int row =
                        grid.findRow(screen.blocks.at(block), 0, grid.findRow(u"SEGMENT RESULTS", 0));
                    return grid.text(screen.yearSoFar, grid.findRow(u"TOTAL", 0, row));
                };
                const auto total = [&](int item, int quarter) {
                    return segmentValue(company, item, "TOTAL",
                                        QString("YRC = %1 AND RTYPE = 'Q'").arg(quarter))
                        .value_or(0);
                };
                // Of one company June is missing. What there is at the end of September is no sum.
                expectFigure(soFar(0), company == 23 ? std::nullopt
                                                     : std::optional(total(0, 202609) + total(0, 202606)));
                expectFigure(soFar(2), total(2, 202609));
            }
            delete window;
        }
    }
}

// Share prices, debt and promoters, put together by hand for one company.
TEST_F(ResultsAnalysis, TheMarketsValueBelongsToItsQuarterAndYear)
{
    const GridWindow* window = openBelow("QUARTERLY", "RESULTS ANALYSIS(A)", 6);
    const GridDocument& grid = window->ProfGrid1->document();
    const auto number = [](const QString& sql) { return g_Connection->selectValue(sql).toDouble(); };
    const auto of = [&](const QString& column, const QString& table, int period) {
        return number(
            QString("SELECT %1 FROM %2 WHERE CO_CODE = 6 AND YRC = %3").arg(column, table).arg(period));
    };
    // Column, quarter or year, latest accounts then.
    const std::tuple<int, int, int> columns[] = {{1, 202609, 202603},
                                                 {2, 202509, 202503},
                                                 {4, 202606, 202603},
                                                 {6, 202603, 202603},
                                                 {7, 202503, 202503}};
    const int first = grid.findRow(u"Price to Earnings", 0);
    // The rows that follow are reached by their distance from this one, so the test pins its place
    // first.
    ASSERT_EQ(first, 26);
    for (const auto& [col, period, accounts] : columns) {
        SCOPED_TRACE(period);
        // On this screen the quarters stand in columns 1 to 4 and the years from 6 on.
        const bool isYear = col > 5;
        const double worth = of("MCAP", "HILOW", period);
        // Debt less cash comes from the yearly accounts, so a quarter uses the last year closed by
        // then: September 2026 goes with March 2026.
        const double debt = of("SLOAN + TOTOLOAN - CASH", "AG", accounts);
        const QString results = isYear ? "HY3" : "QUARTERLY";
        // A quarter's profit is taken four times to stand for a year. A profit of 5 at a worth of
        // 400 gives 5 * 4 / 400 * 100 = 5 percent.
        const double times = isYear ? 1 : 4;
        expectFigure(grid.text(col, first), of("CLOSEPE", "HILOW", period));
        expectFigure(grid.text(col, first + 1), of("GPHYL - DEPNHYL", results, period) * times / worth * 100);
        expectFigure(grid.text(col, first + 2),
                     of("OPHYL - DEPNHYL", results, period) * times / (worth + debt) * 100);
        expectFigure(grid.text(col, first + 3),
                     isYear ? std::nullopt
                            : std::optional(of("NPROMOTER + NHOLDING_C", "HOLDINGSIND", period)));
    }
    // What there is at the end of a quarter is no sum, and ratios aren't added up.
    EXPECT_EQ(grid.text(9, 24), grid.text(1, 24));
    EXPECT_EQ(grid.text(9, grid.findRow(u"Net Profit to Net Sales (%)", 0)), "");
}

// Changes are those between quarters of the calendar, also where some are missing.
TEST_F(ResultsAnalysis, EightQuartersAreComparedWithThoseBefore)
{
    // Company 53 lacks quarters in between, so its eight reach further back, and company 41 has a
    // single one.
    for (const auto& [company, quarters] :
         {std::pair(6, "202609 202606 202603 202512 202509 202506 202503 202412"),
          std::pair(53, "202609 202606 202603 202503 202412 202409 202406 202403"),
          std::pair(41, "202609")}) {
        SCOPED_TRACE(company);
        const GridWindow* window = openBelow("QUARTERLY", "RESULTS ANALYSIS(AA)", company);
        const GridDocument& grid = window->ProfGrid1->document();
        const QStringList shown = QString(quarters).split(' ');
        // The copy is named in the capture because not every compiler lets a lambda capture a
        // structured binding directly.
        const auto sales = [company = company](int quarter) {
            return figureOf("STOHYL", recordOf("QUARTERLY", company, {quarter}));
        };
        for (int i = 0; i < shown.size(); ++i) {
            EXPECT_EQ(grid.text(i + 1, 1), shown.at(i));
            const int quarter = shown.at(i).toInt();
            expectFigure(grid.text(i + 1, 2), sales(quarter));
            // March has its predecessor in the year before: 202603 - 91 = 202512. For company 53
            // that means its March 2026 is compared with the absent December, not with March 2025,
            // which stands in the next column.
            const int before = quarter % 100 == 3 ? quarter - 91 : quarter - 3;
            // The layout has eight changes from quarter to quarter, six from year to year.
            const int age = (2026 - quarter / 100) * 4 + (9 - quarter % 100) / 3;
            // The age counts calendar quarters back from 202609, so 202412 is 2 * 4 - 1 = 7 and
            // still has a change from its predecessor, while 202409 with 8 has none. Passing
            // nullopt as the newer figure makes expectChange look for an empty cell.
            expectChange(grid.text(i + 1, 3), age < 8 ? sales(quarter) : std::nullopt, sales(before));
            expectChange(grid.text(i + 1, 4), age < 6 ? sales(quarter) : std::nullopt, sales(quarter - 100));
        }
        // Columns left over for want of quarters must be hidden, which for company 41 means
        // everything from column 2 on.
        for (int col = 1 + int(shown.size()); col < grid.colCount(); ++col)
            EXPECT_FALSE(grid.isColVisible(col));
        delete window;
    }
}

// Below other nodes a format shows years. Its rows may name a table that one of them joins.
TEST_F(ResultsAnalysis, FormatsShowYearsWithGrowthOverTheColumnBeside)
{
    const Transaction undone(*g_Connection); // for the tests that follow
    // The order given to the rows is also their place in the grid, so Crores is row 0, Sales 1,
    // Growth 2, Worth 3 and Lost 4 in the checks below.
    int order = 0;
    for (const auto& [caption, field, growth] :
         {std::tuple("Crores", "YRC", ""), std::tuple("Sales", "STO", ""), std::tuple("Growth", "STO", "-1"),
          std::tuple("Worth", "HILOW.MCAP / 10", ""), std::tuple("Lost", "LOST", "")})
        g_Connection->execute(
            "INSERT INTO FORMATANALYSIS (ACTIVE, PARENT, FIELDORDER, DISPLAYNAME, FIELDNAME, "
            "GROWTH, LINKQUERY, LINKCRITERIA) VALUES ('T', 'FINANCE', ?, ?, ?, ?, ', HILOW', "
            "' and HILOW.CO_CODE = +Code+ and HILOW.YRC = AG.YRC')",
            {order++, caption, field, growth});
    // A year without sales gives two edge cases at once: 2025 has nothing to grow from, and 2024
    // itself falls by 100 percent.
    g_Connection->execute("UPDATE AG SET STO = 0 WHERE CO_CODE = 77 AND YRC = 202403");
    // The column LOST doesn't exist. The refused query must be logged, but it may spoil just its
    // own row, which then reads NA.
    const ExpectedLog refused("no column LOST");
    const GridWindow* window = openBelow("FINANCE", "FORMAT ANALYSIS", 77);
    ASSERT_TRUE(window);
    const GridDocument& grid = window->ProfGrid1->document();
    EXPECT_EQ(figures(window, "Crores"), "202603 202503 202403 202303 202203");
    TRecordSet years =
        g_Connection->select("SELECT A.STO, H.MCAP FROM AG A JOIN HILOW H ON H.CO_CODE = A.CO_CODE "
                             "AND H.YRC = A.YRC WHERE A.CO_CODE = 77 ORDER BY A.YRC DESC");
    QList<double> sales;
    for (int col = 1; col <= 5; ++col, years.MoveNext()) {
        sales << years.FieldAsFloat(0);
        expectFigure(grid.text(col, 1), sales.last());
        expectFigure(grid.text(col, 3), years.FieldAsFloat(1) / 10);
    }
    expectChange(grid.text(1, 2), sales.at(0), sales.at(1));
    EXPECT_EQ(grid.text(2, 2), "-") << "growth from nothing";
    EXPECT_EQ(grid.text(3, 2), "-100.00");
    // The oldest year shown has no column beside it to compare with.
    EXPECT_EQ(grid.text(5, 2), "*");
    EXPECT_EQ(grid.text(1, 4), "NA");
    // The segments are those of the whole year.
    expectFigure(grid.text(1, grid.findRow(u"TOTAL", 0)),
                 segmentValue(77, 0, "TOTAL", "YRC = 202603 AND RTYPE = 'F'"));
}

TEST_F(ResultsAnalysis, WithoutResultsOrForOtherCompaniesThereIsAMessage)
{
    EXPECT_EQ(openBelow("QUARTERLY", "RESULTS ANALYSIS", 41), nullptr); // no year yet
    EXPECT_EQ(openBelow("QUARTERLY", "RESULT ANALYSIS (BANKS)", 6), nullptr);
    for (const SegmentScreen& screen : SegmentScreens)
        EXPECT_EQ(openBelow("QUARTERLY", screen.name, 35), nullptr);
    // Two messages come from the single calls and four from the loop over the screens. A refused
    // screen leaves no window behind.
    EXPECT_EQ(messages.texts(), QStringList(6, "No Data Found"));
    EXPECT_TRUE(desk.windows().isEmpty());
}

// In the quarter that ends a year there is no year so far, nor in the first one.
TEST_F(ResultsAnalysis, AYearThatIsOverOrHasJustBegunIsNotAddedUp)
{
    const Transaction undone(*g_Connection); // for the tests that follow
    // Deletions add up from one pass to the next, so the later quarter has to come first. With
    // June as the latest the year has just begun, and with March it is over.
    for (const int latest : {202606, 202603}) {
        for (const char* table : {"QUARTERLY", "HYREPORTED"})
            g_Connection->execute(
                QString("DELETE FROM %1 WHERE CO_CODE = 77 AND YRC > %2").arg(table).arg(latest));
        const GridWindow* window = openBelow("QUARTERLY", "RESULTS ANALYSIS", 77);
        const GridDocument& grid = window->ProfGrid1->document();
        EXPECT_EQ(grid.text(4, 1), QString::number(latest));
        // Capital is checked too: although it isn't summed, it must stay empty in the columns of
        // the year so far, the one before and their change.
        for (const char* row : {"Net Sales", "Net Profit to Net Sales (%)", "Equity Capital"}) {
            for (const int col : {4, 5, 6})
                EXPECT_EQ(grid.text(col, grid.findRow(QString(row), 0)), "-") << row;
        }
        delete window;
    }
}

} // namespace
