/*
 * Checks the two trailing screens for quarterly results against sums made here straight from the
 * database. The table of published quarters is the starting point: slices of it go through sumOf
 * for the figures and through periodsShown for the headings. The first test builds a whole
 * expected screen from these and compares it as plain text, while the others look at headings and
 * single rows. A changed record has to be written before its window opens, whereas the currency is
 * changed on a window that is already open.
 */
#include "finance/finance_fixture.h"

#include "platform/text/format_number.h"
#include "reports/window_money.h"

namespace {

using Trailing = FinanceScreens;

// The quarters of the last twelve months and those a year before, as far as a company has published them.
struct Quarters
{
    // Newest first, with 0 for a quarter that isn't published. The gaps keep both lists in step:
    // the third entry is 202603 in one and 202503 in the other.
    QList<int> now;
    QList<int> before;
};

const QMap<int, Quarters> Published = {
    {6, {{202609, 202606, 202603, 202512}, {202509, 202506, 202503, 202412}}},
    {11, {{202609, 202606, 202603, 202512}, {202509, 202506, 202503, 202412}}},
    {41, {{202609, 0, 0, 0}, {0, 0, 0, 0}}},
    {53, {{202609, 202606, 202603, 0}, {0, 0, 202503, 202412}}},
};

// The sum of the first quarters; nothing when the last of them is missing.
std::optional<double> sumOf(TFIBXConnection& database, int company, const QString& table,
                            const QString& field, const QList<int>& quarters)
{
    // The last entry is the oldest quarter, and only its absence voids the sum. Company 53 has {0,
    // 0, 202503} a year before, which gives the figure of 202503 alone, while {0, 0} gives
    // nothing.
    if (quarters.last() == 0)
        return std::nullopt;
    double sum = 0;
    for (const int quarter : quarters) {
        if (quarter != 0)
            sum += database
                       .selectValue("SELECT " + field + " FROM " + table + " WHERE CO_CODE = ? AND YRC = ?",
                                    {company, quarter})
                       .toDouble();
    }
    return sum;
}

QString shown(std::optional<double> figure)
{
    return figure ? formatNumber(*figure, u"0.00") : QString();
}

QString periodsShown(QList<int> quarters)
{
    if (quarters.last() == 0)
        return {};
    // The list is a copy, so the caller keeps its gaps. {0, 0, 202503, 202412} reads
    // 202503-202412, and {0, 0, 202503} just 202503.
    quarters.removeAll(0);
    const QString first = QString::number(quarters.first()), last = QString::number(quarters.last());
    return first == last ? first : first + "-" + last;
}

TEST_F(Trailing, SumsNeverReachFurtherBackThanAYear)
{
    for (const auto& [company, screen] :
         {std::pair(6, "TRAILING QUARTERS"), std::pair(6, "CONSOLIDATED TRAILING QUARTERS"),
          std::pair(11, "TRAILING QUARTERS"), std::pair(41, "TRAILING QUARTERS"),
          std::pair(53, "TRAILING QUARTERS")}) {
        const Quarters& quarters = Published[company];
        const QString prefix = QString(screen).startsWith("CONS") ? "CON" : "";
        TRecordSet rows = database().select("SELECT FIELDNAME, DISPLAYNAME, CURROPT FROM " + prefix +
                                                "TTM_DISP_FMT WHERE \"TYPE\" = (SELECT DISP_TYPE FROM "
                                                "NEWCOMPDATA WHERE CO_CODE = ?) ORDER BY ROWNO",
                                            {company});
        QStringList fields;
        for (; !rows.Eof(); rows.MoveNext())
            fields << rows.FieldAsString(0);
        const auto figure = [&](int row, const QList<int>& summed) -> std::optional<double> {
            const auto sum = [&](int part) {
                return sumOf(database(), company, prefix + "QUARTERLY", fields.at(part), summed);
            };
            // Rows from 16 on are percentages of field 2, with fields 6, 8 and 13 as dividends.
            // They come from the sums because percentages of quarters don't add up: 10 of 100 and
            // 30 of 200 make 40 of 300, or 13.33. When the oldest quarter is missing, the empty
            // sum is returned before anything is divided.
            const int dividend = row < 16 ? row : QList{6, 8, 13}.at(row - 16);
            return row < 16 || !sum(row) ? sum(row) : std::optional(*sum(dividend) / *sum(2) * 100);
        };

        QStringList lines{"Rs. in Cr.", "Period"};
        for (int count = 1; count <= 4; ++count) {
            lines[0] +=
                QString("\tTrailing %1 Qtr  (Current Year)\tTrailing %1 Qtr  (Last Year)\tVAR %").arg(count);
            lines[1] += "\t" + periodsShown(quarters.now.first(count)) + "\t" +
                        periodsShown(quarters.before.first(count)) + "\t";
        }
        // Collecting the field names ran to the end of the rows. The second pass has to start over
        // so that row matches the index in fields.
        rows.MoveFirst();
        for (int row = 0; !rows.Eof(); rows.MoveNext(), ++row) {
            QString line = "      " + rows.FieldAsString(1);
            for (int count = 1; count <= 4; ++count) {
                const auto now = figure(row, quarters.now.first(count));
                const auto before = figure(row, quarters.before.first(count));
                line += "\t" + shown(now) + "\t" + shown(before) + "\t";
                // Three quarters aren't compared with one.
                const bool areAlike =
                    now && before &&
                    quarters.now.first(count).count(0) == quarters.before.first(count).count(0);
                if (rows.FieldAsString(2) == "R" || (!now && !before))
                    continue;
                // A change from zero has no percentage and shows a dash, but zero to zero shows
                // 0.0. The absolute value keeps a gain positive after a loss: from -50 to 25 is 75
                // / 50, shown as 150.0.
                if (!areAlike || (*before == 0 && *now != 0))
                    line += "-";
                else
                    line += *before == 0 ? "0.0"
                                         : formatNumber((*now - *before) / std::abs(*before) * 100, u"0.0");
            }
            while (line.endsWith('\t'))
                line.chop(1);
            lines << line;
        }
        while (lines[1].endsWith('\t'))
            lines[1].chop(1);
        GridWindow* window = openBelow("QUARTERLY", screen, company);
        EXPECT_EQ(plain(window), lines.join('\n').toStdString()) << company;
        delete window;
    }
}

TEST_F(Trailing, ASumThatLacksAFigureIsNotCompared)
{
    database().execute("UPDATE QUARTERLY SET INTHYL = NULL WHERE CO_CODE = 71 AND YRC = 202606");
    const GridWindow* window = openBelow("QUARTERLY", "TRAILING QUARTERS", 71);
    // Each count of quarters takes three entries, now, before and change, so the changes stand at
    // 2, 5, 8 and 11. The emptied 202606 is the second newest quarter and enters all sums but the
    // first.
    const QStringList interest = figures(window, "Interest").split(' ');
    EXPECT_NE(interest.at(2), "-"); // of one quarter
    for (const int change : {5, 8, 11})
        EXPECT_EQ(interest.at(change), "-") << change;
}

TEST_F(Trailing, AYearThatLacksAQuarterHasNoTotal)
{
    const struct
    {
        int company;
        const char* headings;
        bool hasNow;
        bool hasBefore;
    } cases[] = {
        {6,
         "2nd Qtr 202609|2nd Qtr 202509|1st Qtr 202606|1st Qtr 202506|4th Qtr 202603|4th Qtr 202503|"
         "3rd Qtr 202512|3rd Qtr 202412|Current Year TTM|Last Year  TTM",
         true, true},
        {41, "2nd Qtr 202609|Current Year TTM|Last Year  TTM", false, false},
        {53,
         "2nd Qtr 202609|1st Qtr 202606|4th Qtr 202603|4th Qtr 202503|3rd Qtr 202412|Current Year TTM|"
         "Last Year  TTM",
         false, false},
    };
    for (const auto& expected : cases) {
        GridWindow* window = openBelow("QUARTERLY", "TRAILING QUARTERLY RESULTS", expected.company);
        const GridDocument& grid = window->document();
        EXPECT_EQ(grid.dump().section('\n', 0, 0).section('\t', 1).replace('\t', '|'), expected.headings);
        const Quarters& quarters = Published[expected.company];
        // The cast rounds EPS per quarter before adding: 1.234 twice gives 2.46, not 2.47.
        for (const auto& [caption, field] :
             {std::pair("Net Sales", "STOHYL"), std::pair("Profit Before Tax", "GPHYL - DEPNHYL"),
              std::pair("EPS (Rs.)", "CAST(EPSHYL AS NUMERIC(15, 2))")}) {
            // The flags decide on N.A because sumOf would not: for company 53 the oldest quarter a
            // year before exists, so it would return a sum of two quarters.
            const auto sum = [&](bool isComplete, const QList<int>& summed) {
                return isComplete ? shown(sumOf(database(), expected.company, "QUARTERLY", field, summed))
                                  : "N.A";
            };
            EXPECT_EQ(figures(window, caption).section(' ', -2),
                      sum(expected.hasNow, quarters.now) + " " + sum(expected.hasBefore, quarters.before))
                << expected.company << " " << caption;
        }
        delete window;
    }
}

// Each quarter counts at its own rate, and the sum is that of what is shown.
TEST_F(Trailing, TotalsFollowTheCurrency)
{
    GridWindow* window = openBelow("QUARTERLY", "TRAILING QUARTERLY RESULTS", 6);
    const QString rupees = window->document().dump();
    changeMoney(*window, loadMoneyView(database(), "S1", "Mn."));
    const QStringList sales = figures(window, "Net Sales").split(' ');
    double sum = 0;
    // Quarters alternate with those a year before, so the even places belong to the current year
    // and place 8 is its total.
    for (const int quarter : {0, 2, 4, 6})
        sum += sales.at(quarter).toDouble();
    EXPECT_EQ(sales.at(8), formatNumber(sum, u"0.00"));
    // Guards against a change of currency that does nothing, which the comparison after switching
    // back could not notice.
    EXPECT_NE(window->document().dump(), rupees);
    changeMoney(*window, MoneyView());
    EXPECT_EQ(window->document().dump(), rupees);
}

} // namespace
