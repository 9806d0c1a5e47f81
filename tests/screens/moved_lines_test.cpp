#include "reports/tools/grid_commands.h"
#include "reports/window_money.h"
#include "sector/transfer/screen_links.h"
#include "support/opened_urls.h"
#include "support/screen_test.h"
#include "tree_screens.h"

namespace {

const QString Place = "place"; // tag of a row or column: where it stood at first

// All but empty lines that somebody has inserted, in any order.
QStringList linesOf(const ReportWindow& window)
{
    QStringList lines{window.windowTitle(), window.caption()};
    for (const TProfGrid* grid : window.grids()) {
        const GridDocument& shown = grid->document();
        for (int row = 0; row < shown.rowCount(); ++row) {
            const bool isOwnRow = shown.rowData(row).tags.contains(InsertedByUser);
            QStringList cells;
            for (int column = 0; column < shown.colCount(); ++column) {
                const bool isOwn = isOwnRow || shown.colData(column).tags.contains(InsertedByUser);
                if (!isOwn || (!shown.isMerged(column, row) && !shown.isEmpty(column, row)))
                    cells << shown.text(column, row);
            }
            if (!isOwnRow || !cells.isEmpty())
                lines << cells.join(" | ");
        }
    }
    for (const Selection& company : window.tickedCompanies().value_or(QList<Selection>()))
        lines << "ticked: " + company.name;
    std::sort(lines.begin() + 2, lines.end());
    return lines;
}

void tickAndNotePlaces(GridDocument& grid)
{
    for (int row = 0; row < grid.rowCount(); ++row) {
        RowData data = grid.rowData(row);
        data.tags.insert(Place, row);
        grid.setRowData(row, data);
        if (grid.check(0, row) == CellCheck::Unticked)
            grid.setCheck(0, row, CellCheck::Ticked);
    }
    for (int column = 0; column < grid.colCount(); ++column) {
        ColumnData data = grid.colData(column);
        data.tags.insert(Place, column);
        grid.setColData(column, data);
    }
}

// Where a cell stands now; nowhere once the screen has filled the grid anew.
QPoint cellNow(const GridDocument& grid, const QPoint& place)
{
    QPoint cell(-1, -1);
    for (int column = 0; column < grid.colCount(); ++column) {
        if (grid.colData(column).tags.value(Place) == QVariant(place.x()))
            cell.setX(column);
    }
    for (int row = 0; row < grid.rowCount(); ++row) {
        if (grid.rowData(row).tags.value(Place) == QVariant(place.y()))
            cell.setY(row);
    }
    return cell;
}

// Headings, the first rows, and the first one that opens.
QList<int> rowsToClick(const GridDocument& grid)
{
    const int first = grid.fixedRows();
    QList<int> rows{first, first + 1, first + 2};
    if (first > 0)
        rows.prepend(first - 1);
    for (int row = 0; row < grid.rowCount(); ++row) {
        if (grid.mark(0, row) == CellMark::Plus)
            return rows.contains(row) ? rows : rows << row;
    }
    return rows;
}

void moveLines(TProfGrid& grid)
{
    const int row = std::max(1, grid.document().fixedRows());
    grid.sort({SortColumn{0, true}});
    grid.select(QRect(0, row, 1, 1));
    insertRow(grid);
    grid.selectColumn(1);
    insertColumn(grid);
}

} // namespace

// Reports are sheets to work in. Who has sorted one and inserted a row and a column finds the same figures
// beside the same captions as who hasn't, whatever he clicks there and chooses below.
class MovedLines : public ScreenTest
{
protected:
    // What a click on a cell leads to, in this window or in another one.
    QString follow(ReportWindow& window, TProfGrid& grid, const QPoint& cell)
    {
        const QList<ReportWindow*> before = desk.windows();
        const qsizetype told = messages.shown().size();
        emit grid.cellActivated(cell.x(), cell.y());
        QStringList found = messages.texts().mid(told);
        found << desk.selected.module + " " + desk.selected.code;
        for (ReportWindow* opened : desk.windows()) {
            if (before.contains(opened))
                continue;
            found << linesOf(*opened);
            delete opened;
        }
        desk.bringToFront(&window);
        return found.join('\n');
    }

    // Clicks on cells, a choice below the report, another currency, Go.
    QStringList use(ReportWindow& window, bool areMoved)
    {
        QStringList seen;
        const auto look = [&](const QString& after) { seen << after + "\n" + linesOf(window).join('\n'); };
        if (TProfGrid* grid = window.mainGrid()) {
            const GridDocument& shown = grid->document();
            const QList<int> rows = rowsToClick(shown);
            const int columns = std::min(12, shown.colCount());
            tickAndNotePlaces(grid->document());
            if (areMoved)
                moveLines(*grid);
            look("at first");
            for (const int row : rows) {
                for (int column = 0; column < columns; ++column) {
                    const QPoint cell = cellNow(shown, {column, row});
                    if (std::min(cell.x(), cell.y()) >= 0)
                        look(QString("click on %1, %2: ").arg(column).arg(row) + follow(window, *grid, cell));
                }
            }
        }
        changeMoney(window, dollars);
        look("in dollars");
        const QList<View> views = viewsOf(window);
        for (const View& view : {views.last(), views.at(1)}) {
            show(window, view);
            look("after Go with " + view.list);
        }
        return seen;
    }

    // False: nothing opens.
    bool lookAt(const std::function<ScreenResult()>& open)
    {
        QStringList seen[2];
        for (const bool areMoved : {false, true}) {
            const ScreenResult result = open();
            if (!result.window())
                return false;
            desk.present(result);
            seen[areMoved] = use(*result.window(), areMoved);
            qDeleteAll(desk.windows());
        }
        EXPECT_EQ(seen[0].size(), seen[1].size());
        for (int i = 0; i < seen[0].size(); ++i) {
            if (seen[0][i] == seen[1].value(i))
                continue;
            const QStringList expected = seen[0][i].split('\n'), found = seen[1].value(i).split('\n');
            int line = 0;
            while (line < expected.size() && expected[line] == found.value(line))
                ++line;
            ADD_FAILURE() << expected.first().toStdString() << "\n  " << expected.value(line).toStdString()
                          << "\n  " << found.value(line).toStdString();
            break;
        }
        return true;
    }

    // Gives the number of windows.
    int lookAt(const QList<ScreenRequest>& requests)
    {
        int windows = 0;
        for (const ScreenRequest& request : requests) {
            SCOPED_TRACE((request.module + " > " + request.hParent + " > " + request.hChild).toStdString());
            const auto opens = [&](const char* company) {
                const Selection entry = request.module == "FACT SHEET"
                                            ? groupOfCompany("INDUSTRY", company)
                                            : entryFor(request, {"COMPANY", company, "Company"});
                return lookAt([&] { return openFor(entry, request, desk); });
            };
            windows += opens("6") || opens("11"); // some reports are of banks only
        }
        return windows;
    }

    const MoneyView dollars = loadMoneyView(database(), "S1", "Mn.");
    const OpenedUrls browser;
};

TEST_F(MovedLines, KeepTheirFigures)
{
    EXPECT_GT(lookAt(screensOfTree(desk)), 150);
}

TEST_F(MovedLines, KeepTheirFiguresInSectors)
{
    g_PackageId = "8";
    EXPECT_GT(lookAt(screensOfSectors(desk)), 30);
    g_PackageId = "1";
}

TEST_F(MovedLines, KeepTheirFiguresInTransferPricing)
{
    g_PackageId = "7";
    EXPECT_GT(lookAt(screensOfTransferPricing(desk)), 5);
    for (const ScreenLink& list : {productsOf("B"), companiesOf("72142090"), drugsOf("A")}) {
        SCOPED_TRACE(list.routine.toStdString());
        EXPECT_TRUE(lookAt([&] { return desk.run(list.routine, list.request); }));
    }
    g_PackageId = "1";
}

TEST_F(MovedLines, KeepTheirTasksInListsOfScreens)
{
    ScreenRequest cheap;
    cheap.hChild = "Value for Money";
    EXPECT_TRUE(lookAt([&] { return desk.run("TfrmPreDefQueries.TvClassificationClick", cheap); }));
    EXPECT_TRUE(lookAt([&] { return desk.run("ViewAllScreener", {}); }));
}
