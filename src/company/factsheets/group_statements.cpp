#include "company/factsheets/fact_sheet_grid.h"
#include "company/factsheets/frm_bal_fin_prof.h"
#include "core/database/connection.h"
#include "core/figures/group_books.h"
#include "core/session/session.h"
#include "platform/grid/prof_grid.h"
#include "reports/company_from_grid.h"
#include "reports/list/chained_choices.h"
#include "reports/navigation/company_group.h"
#include "reports/screen_registry.h"
#include "reports/statement/statement_views.h"
#include "reports/tools/market_shares.h"

#include <cmath>

namespace {

const QString TimeSeries = "Time Series", Latest = "Latest", Annualised = "Annualised";
const QStringList Indices = {"Simple GI", "CAGR Index"};

GroupTables tablesOf(const QString& statement)
{
    if (statement == "FINANCIAL OVERVIEW")
        return {{.figures = "FINVIEW", .layout = "FINVIEW_DISP_FMT_PLUS", .rowsShown = ""}};
    return {{.figures = "AG", .layout = "FINANCE_FMT", .statement = statement.left(1)}};
}

// The layout's rows become columns; those without figures are captions over the ones after them.
QList<FactSheetColumn> columnsOf(GroupBooks& books)
{
    QList<FactSheetColumn> columns;
    QString over;
    for (const LayoutRow& row : books.rows()) {
        const QString caption = row.caption.trimmed();
        if (row.other("FACTSHEET") != "T" || row.others.value("AGG_DISPLAY", "F") != "F" || caption.isEmpty())
            continue;
        if (row.field.isEmpty())
            over = caption;
        else
            columns << FactSheetColumn{row.field, caption, over, row.currOpt, true};
    }
    return columns;
}

bool isSeries(const QVariantMap& choices)
{
    return choices.value("build") == TimeSeries;
}

// In the order in which columns show them.
QStringList yearsOf(const GroupBooks& books)
{
    QStringList years;
    for (const int year : books.years())
        years << QString::number(year);
    if (!g_Session.settings.newestYearFirst())
        std::reverse(years.begin(), years.end());
    return years;
}

QList<ChainedChoice> choicesFor(const QString& statement, const QList<FactSheetColumn>& columns,
                                const QStringList& years)
{
    const auto offer = [](const char* list, const char* option, auto texts) {
        return ChainedChoice{.list = list, .option = option, .entries = [texts](const QVariantMap& before) {
                                 return ChoiceEntries{texts(before)};
                             }};
    };
    QStringList rows;
    for (const FactSheetColumn& column : columns)
        rows << column.heading;
    const bool hasFlows = statement == "PROFIT & LOSS"; // a balance is that of one day
    return {
        offer("scbCombo1", "build",
              [](const QVariantMap&) {
                  return QStringList{FigureChoices.first(), TimeSeries};
              }),
        offer("scbcombo3", "row",
              [rows](const QVariantMap& before) { return isSeries(before) ? rows : QStringList(); }),
        offer("scbCombo2", "view",
              [](const QVariantMap& before) {
                  return isSeries(before) ? FigureChoices + Indices : FigureChoices;
              }),
        offer("CmbBase", "period",
              [years](const QVariantMap& before) {
                  return isSeries(before) ? QStringList()
                                          : QStringList(Latest) + QStringList(years.rbegin(), years.rend());
              }),
        offer("CmbAnnual", "annual",
              [hasFlows](const QVariantMap& before) {
                  return isSeries(before) || !hasFlows ? QStringList() : QStringList{"Reported", Annualised};
              }),
        offer("scbCombo4", "baseYear",
              [years](const QVariantMap& before) {
                  return Indices.contains(before.value("view").toString()) ? years : QStringList();
              }),
    };
}

// All companies by name. Their figures come from the books of the group.
std::shared_ptr<ScoreBoard> companiesByName()
{
    const auto board = std::make_shared<ScoreBoard>(
        g_Connection->select("SELECT CO_CODE AS SNO, CO_NAME AS CN FROM MASTER ORDER BY CO_NAME"));
    board->set("YRC", board->nothing());
    return board;
}

Members companiesOf(const ScoreBoard& board, const GroupEntries& entries)
{
    Members companies;
    for (const GroupEntry& entry : entries)
        companies.push_back(board.placeOf(entry.company));
    std::erase(companies, -1);
    return eachOnce(std::move(companies));
}

template <class FigureOf>
void setFigures(ScoreBoard& board, const QString& field, const GroupEntries& entries,
                const FigureOf& figureOf)
{
    ScoreBoard::Figures figures = board.nothing();
    for (const GroupEntry& entry : entries) {
        if (const int place = board.placeOf(entry.company); place >= 0)
            figures[place] = figureOf(entry);
    }
    board.set(field, std::move(figures));
}

FactSheetGrid sheetOf(const std::shared_ptr<const ScoreBoard>& board, const QList<FactSheetColumn>& columns,
                      const Members& companies, const QStringList& ownHeadings = {})
{
    FactSheetGrid sheet(board, columns, ownHeadings);
    sheet.grid().setText(0, 1, "Name Of Companies");
    sheet.addTotals("Composite", companies, "Composite");
    sheet.endHeadings();
    for (const int place : companies)
        sheet.addCompany(place);
    return sheet;
}

// The statement of one year, or the latest of each company.
FactSheetGrid yearSheet(GroupBooks& books, const QList<FactSheetColumn>& columns, const QVariantMap& choices)
{
    const QString period = choices.value("period").toString();
    const GroupEntries entries = period == Latest ? books.latest() : books.ofYear(period.toInt());
    const bool isAnnualised = choices.value("annual") == Annualised;
    const std::shared_ptr<ScoreBoard> board = companiesByName();
    setFigures(*board, "YRC", entries, [](const GroupEntry& entry) { return entry.period; });
    for (const FactSheetColumn& column : columns) {
        setFigures(*board, column.field, entries, [&](const GroupEntry& entry) {
            return books.sum({.field = column.field}, {&entry, 1}, isAnnualised).value_or(0);
        });
    }
    FactSheetGrid sheet = sheetOf(board, columns, companiesOf(*board, entries), {"Year"});
    GridDocument& grid = sheet.grid();
    grid.setFixedCols(2);
    for (int row = grid.fixedRows(); row < grid.rowCount(); ++row)
        grid.setNumber(1, row, grid.rowData(row).period, "0");
    return sheet;
}

// One of its figures over the years.
FactSheetGrid timeSeries(GroupBooks& books, const FactSheetColumn& figure, const QStringList& years)
{
    const std::shared_ptr<ScoreBoard> board = companiesByName();
    QList<FactSheetColumn> columns;
    for (const QString& year : years) {
        setFigures(*board, year, books.ofYear(year.toInt()), [&](const GroupEntry& entry) {
            return books.sum({.field = figure.field}, {&entry, 1}).value_or(std::nan(""));
        });
        columns << FactSheetColumn{year, year, figure.heading, "N", true};
    }
    FactSheetGrid sheet = sheetOf(board, columns, companiesOf(*board, books.entries()));
    if (moneyKind(figure.currOpt, figure.heading) == MoneyKind::Plain)
        sheet.grid().setText(0, 0, {});
    return sheet;
}

// Time series as indices of growth since a year.
void showIndices(GridDocument& grid, const QString& index, const QString& baseYear)
{
    const auto yearOf = [&grid](int column) {
        const QString year = grid.colData(column).field;
        return StatementColumn{.period = {.period = year.toInt() * 100 + 3}, .key = QString::number(column)};
    };
    StatementColumn base;
    for (int column = 0; column < grid.colCount(); ++column) {
        if (grid.colData(column).field == baseYear)
            base = yearOf(column);
    }
    const FigureFunction figure = [actual = grid](const LayoutRow& row, const StatementColumn& column) {
        return Figure(actual.baseNumber(column.key.toInt(), row.rowNo));
    };
    const FigureFunction indexOf = timeSeriesIndex(figure, base, index == Indices.last());
    const int sortRow = grid.fixedRows() - 1;
    for (int row = sortRow - 1; row < grid.rowCount(); ++row) {
        for (int column = 0; column < grid.colCount(); ++column) {
            if (row == sortRow || grid.colData(column).field.isEmpty())
                continue;
            const Figure shown = indexOf({.rowNo = row}, yearOf(column));
            if (shown.value)
                grid.setNumber(column, row, *shown.value);
            else
                grid.setText(column, row, shown.text);
        }
    }
    grid.setText(0, 0, index);
}

TfrmBalFinProf* openSeries(const ScreenRequest& request, Desk& desk, GroupBooks& books,
                           const QList<FactSheetColumn>& columns, const QStringList& years)
{
    const QString row = request.options.value("row").toString(),
                  view = request.options.value("view").toString();
    const auto figure = std::find_if(columns.begin(), columns.end(), [&row](const FactSheetColumn& column) {
        return column.heading.compare(row, Qt::CaseInsensitive) == 0;
    });
    FactSheetGrid sheet = timeSeries(books, *figure, years);
    const bool areIndices = Indices.contains(view);
    if (areIndices)
        showIndices(sheet.grid(), view, request.options.value("baseYear").toString());
    const bool isMoney = !areIndices && moneyKind(figure->currOpt, figure->heading) != MoneyKind::Plain;
    auto* window = isMoney ? openInRupees<TfrmBalFinProf>(request, desk, sheet)
                           : openGrid<TfrmBalFinProf>(request, desk, sheet.grid());
    const QString title =
        QStringList{request.module, "FINANCE", request.dChild, row, request.coName}.join(" - ");
    window->setTitles(title, title);
    return window;
}

TfrmBalFinProf* openYear(const ScreenRequest& request, Desk& desk, GroupBooks& books,
                         const QList<FactSheetColumn>& columns)
{
    FactSheetGrid sheet = yearSheet(books, columns, request.options);
    const int companies = sheet.grid().rowCount() - sheet.grid().fixedRows();
    auto* window = openInMoney<TfrmBalFinProf>(request, desk, sheet);
    window->setTitles(QStringList{request.module, request.dChild, request.coName}.join(" - "),
                      "  " + request.dChild + " >> " + request.coName +
                          " >> no. of cos.: " + QString::number(companies));
    return window;
}

ScreenResult ShowFactSheet(ScreenRequest request, Desk& desk)
{
    const CompanyCodes members = GetCoCodeList(request.module, request.code);
    if (members.isEmpty())
        return ScreenResult::message("No Companies Found");
    GroupBooks books(*g_Connection, members, displayTypeOfGroup(request.module, request.code),
                     tablesOf(request.hChild), g_FinanceYears);
    if (books.entries().empty())
        return ScreenResult::noData();
    const QList<FactSheetColumn> columns = columnsOf(books);
    if (columns.isEmpty())
        return ScreenResult::message("No data in display format");

    request.coName = shownName(request);
    const QStringList years = yearsOf(books);
    const QList<ChainedChoice> choices = choicesFor(request.hChild, columns, years);
    request.options = offered(choices, request.options);
    TfrmBalFinProf* window = isSeries(request.options) ? openSeries(request, desk, books, columns, years)
                                                       : openYear(request, desk, books, columns);
    if (request.options.value("view") == FigureChoices.last()) {
        window->keepView();
        window->showFigures(FigureChoices.last());
    }
    window->ProfGrid1->setSortOnDoubleClick(true);
    followCompanies(*window);
    showChoices(*window, choices);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("TfrmBalFinProf.ShowFactSheet",
                 reported("Error in Function industry balance sheet in fact sheet in module Finance - ",
                          ShowFactSheet));
});

} // namespace
