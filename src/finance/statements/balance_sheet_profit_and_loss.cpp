#include "core/session/session.h"
#include "finance/company_books.h"
#include "finance/statements/statement_choices.h"
#include "reports/screen_registry.h"
#include "reports/statement/statement_views.h"
#include "reports/window_money.h"

namespace {

const QStringList Details = {"Condensed", "Detailed", "X - Detailed"};
const QStringList Annuals = {"Reported", "Annualised"};
const QString Actual = "Actual";
const QString CommonSize = "Common Size";
const QString GrowthIndex = "SG Index";
const QString CompoundIndex = "CAGR Index";
const QString Change = "Y - o - Y (Actual)";
const QString ChangeInPercent = "Y - o - Y (%)";
const QStringList Views = {Actual, CommonSize, GrowthIndex, CompoundIndex, Change, ChangeInPercent};

struct Choices
{
    QString detail;
    QString annual;
    QString view;
    QString base;

    bool isCondensed() const { return detail == Details.first(); }
    bool hasBaseYear() const { return view == GrowthIndex || view == CompoundIndex; }
    bool hasBase() const { return isCondensed() && (view == CommonSize || hasBaseYear()); }
    bool isChange() const { return view == Change || view == ChangeInPercent; }
};

Choices choicesFor(const ScreenRequest& request, const TFrmBsPL* window)
{
    const auto wanted = [&](const char* option, const char* list, const QString& remembered) {
        return wantedChoice(request, option, window, list, remembered);
    };
    Choices choices{entryOf(Details, wanted("detail", "CmbDetail", FinanceDetailMode)),
                    entryOf(Annuals, wanted("annual", "CmbAnnual", FinanceAnnualMode)),
                    entryOf(Views, wanted("view", "CmbCommonsize", FinanceViewMode)),
                    wanted("base", "CmbBase", FinanceBaseYear)};
    if (!choices.isCondensed())
        choices.view = Actual;
    return choices;
}

BookTables tablesOf(const ScreenRequest& request)
{
    const bool isConsolidated = request.hChild.contains("CONSOLIDATED", Qt::CaseInsensitive);
    BookTables tables{.figures = "AG",
                      .layout = "FINANCE_FMT",
                      .subItems = "FINSUBDIV_FMT",
                      .statement = request.hChild.left(1).toUpper(),
                      .subItemsShown = "F",
                      .others = {"BS1", "BS2", "PL1", "PL2", "NETBLOCK"},
                      .emptySubItem = ""};
    if (isConsolidated) {
        tables.figures = "CAG";
        tables.layout = "CONSFINANCE_FMT";
        tables.subItems = "CONSFINSUBDIV_FMT";
        tables.others = {"CBS1", "CBS2", "CPL1", "CPL2", "NETBLOCK"};
    }
    return tables;
}

bool isProfit(const Books& books)
{
    return books.tables().statement == "P";
}

// The figures of one view.
FigureFunction figuresFor(const std::shared_ptr<Books>& books, const Choices& choices, const MoneyView& money)
{
    const bool isAnnualised = isProfit(*books) && choices.annual != Annuals.first();
    if (choices.view == Actual)
        return isAnnualised ? annualised(figuresOf(books)) : figuresOf(books);
    if (choices.view == CommonSize) {
        const QList<LayoutRow>& rows = books->rows();
        const auto base = std::find_if(rows.begin(), rows.end(), [&choices](const LayoutRow& row) {
            return row.inRatios && row.caption == choices.base;
        });
        return commonSize(figuresOf(books), base == rows.end() ? LayoutRow() : *base);
    }

    const FigureFunction strict = isAnnualised ? annualised(strictFiguresOf(books)) : strictFiguresOf(books);
    const StatementColumn base{.period = books->period(choices.base.toInt()).value_or(BookPeriod())};
    if (choices.view == GrowthIndex)
        return growthIndex(strict, base);
    if (choices.view == CompoundIndex)
        return compoundIndex(strict, base, {.compoundKeepsSign = isAnnualised});
    return choices.view == Change ? changeInMoney(strict, yearBeforeIn(books), money)
                                  : changeInPercent(strict, yearBeforeIn(books));
}

QString unitFor(const Choices& choices)
{
    if (choices.view == CommonSize)
        return "% of " + choices.base;
    if (choices.hasBaseYear())
        return choices.base + " = 100";
    return choices.view == ChangeInPercent ? "% change" : "";
}

QList<LayoutRow> rowsFor(Books& books, const Choices& choices)
{
    QList<LayoutRow> rows = books.rows();
    if (choices.view != Actual)
        rows.removeIf([](const LayoutRow& row) { return !row.inRatios; });
    while (!rows.isEmpty() && rows.last().isSeparator())
        rows.removeLast();
    return rows;
}

// What opens below a row: some items are shown in the fullest detail only.
auto subItemsFor(const std::shared_ptr<Books>& books, const Choices& choices)
{
    const bool all = choices.detail == Details.last();
    return [books, all](const LayoutRow& row) {
        QList<LayoutRow> items = books->subItems(row);
        if (!all)
            items.removeIf([](const LayoutRow& item) { return item.onlyInFull; });
        return items;
    };
}

// The entries for "Base": years, or rows to compare with.
struct Bases
{
    QStringList texts;
    QString usual;
};

Bases baseYears(const QList<StatementColumn>& years)
{
    Bases bases;
    int newest = 0;
    for (const StatementColumn& year : years) {
        bases.texts << QString::number(year.period.period);
        newest = std::max(newest, year.period.period);
    }
    int usual = newest;
    for (const StatementColumn& year : years) {
        if (year.period.period >= newest - 400)
            usual = std::min(usual, year.period.period);
    }
    bases.usual = QString::number(usual);
    return bases;
}

Bases baseRows(Books& books)
{
    Bases bases;
    for (const LayoutRow& row : books.rows()) {
        if (!row.inRatios || row.field.isEmpty())
            continue;
        bases.texts << row.caption;
        if (row.mark == (isProfit(books) ? "PLCS" : "BCS1"))
            bases.usual = row.caption;
    }
    return bases;
}

Bases basesFor(Books& books, const Choices& choices, const QList<StatementColumn>& years)
{
    if (!choices.hasBase())
        return {};
    return choices.view == CommonSize ? baseRows(books) : baseYears(years);
}

void showChoices(TFrmBsPL& window, const Books& books, const Choices& choices, const Bases& bases)
{
    window.setEntries("CmbDetail", Details)->selectText(choices.detail);
    window.setEntries("CmbAnnual", Annuals)->selectText(choices.annual);
    window.setEntries("CmbCommonsize", Views)->selectText(choices.view);
    QStringList lists{"CmbDetail"};
    if (isProfit(books))
        lists << "CmbAnnual";
    if (choices.isCondensed())
        lists << "CmbCommonsize";
    if (!bases.texts.isEmpty()) {
        window.setEntries("CmbBase", bases.texts)->selectText(choices.base);
        window.list("CmbBase")->setToolTip(choices.hasBaseYear() ? "Base Year" : "Base");
        lists << "CmbBase";
    }
    window.showLists(lists);
}

QString baseOf(const Bases& bases, const QString& wanted)
{
    return bases.texts.contains(wanted) ? wanted : bases.usual;
}

// Balance sheet, or profit and loss account, of one company: standalone or consolidated, in every view that
// its option bar offers. Without "detail", "annual", "view" and "base" among the request's options it shows
// what the user chose last.
ScreenResult showCompanyStatement(const ScreenRequest& request, Desk& desk)
{
    auto* window = desk.findWindow<TFrmBsPL>(request);
    Choices choices = choicesFor(request, window);

    const auto books = booksOf(request, tablesOf(request));
    const QList<StatementColumn> years =
        yearColumns(*books, g_FinanceYears, g_Session.settings.newestYearFirst());
    if (years.isEmpty() || books->rows().isEmpty())
        return ScreenResult::noData();
    const Bases bases = basesFor(*books, choices, years);
    choices.base = baseOf(bases, choices.base);

    StatementGrid statement;
    statement.columns = years;
    const bool showsMonths = isProfit(*books) && choices.annual == Annuals.first();
    for (StatementColumn& column : statement.columns) {
        if (showsMonths)
            column.heading += " (" + QString::number(column.period.months) + ")";
    }
    statement.rows = rowsFor(*books, choices);
    statement.figure = figuresFor(books, choices, moneyFor(request, window));
    statement.isMoney = choices.view == Actual || choices.view == Change;
    statement.isConverted = choices.view == Change;
    statement.unit = unitFor(choices);
    if (choices.view == Actual) {
        statement.subItems = subItemsFor(books, choices);
        statement.allOpen = !choices.isCondensed();
        statement.splitColumns = g_SplitScreens;
    }

    window = openStatement(request, desk, statement);
    window->DisplayType = books->displayType();
    window->setViewCaption(choices.view != Actual             ? choices.view
                           : isProfit(*books) && !showsMonths ? choices.annual
                                                              : QString());

    window->setGo([window, &desk] { return desk.run("ShowCompanyStatement", window->request()); }, "Button1");
    showChoices(*window, *books, choices, bases);
    window->onChoice([window, books, years](const QString&) {
        Choices now = choicesFor({}, window);
        const Bases bases = basesFor(*books, now, years);
        now.base = baseOf(bases, now.base);
        showChoices(*window, *books, now, bases);
    });
    if (!isForUser(desk))
        return ScreenResult::window(window);
    FinanceDetailMode = choices.detail;
    FinanceAnnualMode = choices.annual;
    FinanceViewMode = choices.view;
    FinanceBaseYear = choices.base;
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add(
        "ShowCompanyStatement",
        reported("Error in Function Balance Sheet / P & L in module Finance - ", showCompanyStatement));
});

} // namespace
