#include "core/groups/peersets.h"
#include "core/session/session.h"
#include "platform/grid/prof_grid.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "tree_screens.h"

#include <gtest/gtest.h>

#include <QRegularExpression>

namespace {

struct Entry
{
    Selection subject;
    QList<double> factors; // what one share has become
};

// Companies that have split their shares: a bank, one in the middle of a year, one since its latest results.
const QList<std::pair<QString, double>> Companies{{"1002", 10}, {"1013", 2}, {"1017", 10}};

// Groups add them up, fact sheets have them in a list.
QList<Entry> entriesFor(const ScreenRequest& request)
{
    const QList<double> all{2, 3, 5, 10};
    if (request.module == "PEERSET")
        return {{{request.module, "Split", "Split"}, all}};
    if (request.module == "SECTOR")
        return {{{request.module, "8", "Healthcare"}, all}};
    QList<Entry> entries;
    for (const auto& [code, factor] : Companies)
        entries << Entry{entryFor(request, {"COMPANY", code, "Company " + code}), {factor}};
    if (request.module == "FACT SHEET" && request.hChild == "ACTUAL")
        entries << Entry{{"COMPANY-LISTED", "1-999999", "All Listed Companies"}, all}
                << Entry{{"HOUSE", "4-INDP", "4-Independent"}, all};
    return entries;
}

// What a column shows in the shares of its time. Nothing else may differ from a company that never split.
QRegularExpression words(const char* text)
{
    return QRegularExpression(text, QRegularExpression::CaseInsensitiveOption);
}
const QRegularExpression PerShare = words("\\bEPS\\b|\\bCPS\\b|BVPS|per Share|^Earnings|Book Value|\\bB\\.V|"
                                          "(Face|Par) Value|Share Price at|(High|Low)est Price");
const QRegularExpression Shares = words("\\bShares\\b");
const QRegularExpression Volumes = words("Volume|\\bQty\\b|Traded|Delivered|^Minimum of");
// Contracts of the old shares are others.
const QRegularExpression AsTraded("DERIVATIVES");
// A face value has changed, whatever it is compared with. Reported earnings keep the change of their two
// figures where a row below them counts in today's shares.
const QRegularExpression FaceValueChange("^Face Value.* / (VAR|Y on Y)");
const QRegularExpression ReportedChange("^(Calculated )?EPS \\((Rs\\.|Unit Curr\\.|Ann\\.)\\).* / VAR");
const QRegularExpression AdjustedRow("^(EPS Adjusted for|EPS \\(Adj\\))");
const QRegularExpression SplitItself("Stock Split|^SPLIT$|Sub-division");

struct Cell
{
    QString text;
    std::optional<double> number;
};
using Row = QList<Cell>;
using Sheet = QList<Row>;

Sheet sheetOf(const GridDocument& grid)
{
    Sheet sheet;
    for (int row = 0; row < grid.rowCount(); ++row) {
        Row cells;
        bool isSplit = false;
        for (int col = 0; grid.isRowShown(row) && col < grid.colCount(); ++col) {
            if (!grid.isColShown(col))
                continue;
            cells << Cell{grid.text(col, row).trimmed(),
                          grid.isFigure(col, row) ? grid.baseNumber(col, row) : grid.number(col, row)};
            isSplit |= !cells.last().number && cells.last().text.contains(SplitItself);
        }
        if (!cells.isEmpty() && !isSplit)
            sheet << cells;
    }
    return sheet;
}

struct Screen
{
    QString name;
    QList<double> factors;
    QList<Sheet> sheets;
};

QList<Sheet> sheetsOf(const ReportWindow& window)
{
    QList<Sheet> sheets;
    for (const TProfGrid* grid : window.grids()) {
        if (grid->isVisibleTo(&window))
            sheets << sheetOf(grid->document());
    }
    return sheets;
}

// Of companies, their groups and sectors.
QList<ScreenRequest> allRequests(const Desk& desk)
{
    const QList<ScreenRequest> ofCompanies = screensOfTree(desk);
    g_PackageId = "8";
    return ofCompanies + screensOfSectors(desk);
}

QList<Screen> allScreens(Sample sample)
{
    TestSession session("ANALYST", sample);
    RoutingDesk desk;
    QList<Screen> screens;
    PeersetCompanies companies;
    for (const auto& [code, factor] : Companies) {
        companies.codes << code;
        companies.names << "Company " + code;
    }
    savePeerset("Split", companies, false);
    for (const ScreenRequest& request : allRequests(desk)) {
        g_PackageId = request.package;
        if (request.hParent == "CORPORATE ACTION" && request.hChild == "SPLIT")
            continue;
        for (const auto& [subject, factors] : entriesFor(request)) {
            const FakeMessages messages;
            const ScreenResult result = openFor(subject, request, desk);
            const QString name = request.hParent + " > " + request.hChild + " of " + subject.code;
            const std::unique_ptr<ReportWindow> window(result.window());
            if (!window)
                screens << Screen{name, factors, {}};
            for (const View& view : window ? viewsOf(*window) : QList<View>()) {
                if (view.isAfterGo && view.list.isEmpty())
                    continue; // as it opened
                show(*window, view);
                screens << Screen{name + " " + view.list + " " + QString::number(view.entry), factors,
                                  sheetsOf(*window)};
            }
        }
    }
    return screens;
}

bool isCaption(const Cell& cell)
{
    static const QStringList missing = {"", "-", "*", "NA", "N.A"};
    return !cell.number && !missing.contains(cell.text);
}

// The nearest text to the left, and the two above.
QString captionOf(const Sheet& sheet, int row, int col)
{
    QString left;
    for (int i = col - 1; i >= 0 && left.isEmpty(); --i) {
        if (isCaption(sheet.at(row).at(i)))
            left = sheet.at(row).at(i).text;
    }
    QStringList above;
    for (int i = row - 1; i >= 0 && above.size() < 2; --i) {
        if (col < sheet.at(i).size() && isCaption(sheet.at(i).at(col)))
            above << sheet.at(i).at(col).text;
    }
    return left + " / " + above.join(" / ");
}

bool isClose(double a, double b)
{
    return std::abs(a - b) <= .002 * std::max(std::abs(a), std::abs(b)) + .0051;
}

// Whether a figure that differs is one in the shares of its time.
bool mayDiffer(const QString& caption, double now, double never, const Screen& screen, bool isAdjustedBelow)
{
    if (caption.contains(FaceValueChange) || (isAdjustedBelow && caption.contains(ReportedChange)))
        return true;
    const bool asTraded = screen.name.contains(AsTraded);
    const double times = never / now;
    return std::any_of(screen.factors.begin(), screen.factors.end(), [&](double factor) {
        return ((asTraded || caption.contains(PerShare)) && isClose(now / factor, never)) ||
               ((asTraded || caption.contains(Shares)) && isClose(now * factor, never)) ||
               (caption.contains(Volumes) && times > 1 && times < factor * 1.002); // of days before and after
    });
}

QStringList differences(const Sheet& split, const Sheet& whole, const Screen& screen)
{
    if (split.size() != whole.size())
        return {QString("%1 rows for %2").arg(split.size()).arg(whole.size())};
    const bool isAdjustedBelow = std::any_of(
        split.begin(), split.end(), [](const Row& row) { return row.first().text.contains(AdjustedRow); });
    QStringList found;
    for (int row = 0; row < split.size(); ++row) {
        for (int col = 0; col < std::min(split.at(row).size(), whole.at(row).size()); ++col) {
            const Cell &now = split.at(row).at(col), &never = whole.at(row).at(col);
            if (now.text == never.text)
                continue;
            const QString caption = captionOf(split, row, col);
            const bool areFigures = now.number && never.number;
            if (!areFigures || (!isClose(*now.number, *never.number) &&
                                !mayDiffer(caption, *now.number, *never.number, screen, isAdjustedBelow)))
                found << caption + ": " + now.text + " for " + never.text;
        }
    }
    return found;
}

} // namespace

// Whatever compares figures per share counts in today's shares: a split changes no growth, no price ratio and
// no sum.
TEST(Screens, ShowTheSameOfCompaniesThatNeverSplitTheirShares)
{
    const QList<Screen> split = allScreens(Sample::Usual), whole = allScreens(Sample::WithoutSplits);
    ASSERT_EQ(split.size(), whole.size());
    for (int i = 0; i < split.size(); ++i) {
        const Screen& screen = split.at(i);
        SCOPED_TRACE(screen.name.toStdString());
        ASSERT_EQ(screen.sheets.size(), whole.at(i).sheets.size());
        QStringList found;
        for (int sheet = 0; sheet < screen.sheets.size(); ++sheet)
            found << differences(screen.sheets.at(sheet), whole.at(i).sheets.at(sheet), screen);
        EXPECT_TRUE(found.isEmpty()) << found.size() << " differ:\n"
                                     << found.mid(0, 10).join('\n').toStdString();
    }
}
