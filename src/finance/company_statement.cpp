#include "core/database/connection.h"
#include "core/figures/figure_tables.h"
#include "core/figures/layout_formula.h"
#include "core/figures/periods.h"
#include "core/session/session.h"
#include "finance/statement_choices.h"
#include "reports/desk.h"
#include "reports/screen_registry.h"
#include "reports/statement/statement_grid.h"
#include "reports/window_money.h"
#include "reports/windows/frm_bs_pl.h"

#include <cmath>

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

QString entryOf(const QStringList& entries, const QString& text)
{
    for (const QString& entry : entries) {
        if (entry.compare(text, Qt::CaseInsensitive) == 0)
            return entry;
    }
    return entries.first();
}

Choices choicesFor(const ScreenRequest& request, const TFrmBsPL* window)
{
    const auto choice = [&](const char* option, const char* list, const QString& remembered) {
        if (request.options.contains(option))
            return request.options.value(option).toString();
        return window ? window->choice(list) : remembered;
    };
    Choices choices{entryOf(Details, choice("detail", "CmbDetail", FinanceDetailMode)),
                    entryOf(Annuals, choice("annual", "CmbAnnual", FinanceAnnualMode)),
                    entryOf(Views, choice("view", "CmbCommonsize", FinanceViewMode)),
                    choice("base", "CmbBase", FinanceBaseYear)};
    if (!choices.isCondensed())
        choices.view = Actual;
    return choices;
}

// The books of a company that one screen shows.
class Books
{
public:
    Books(TFIBXConnection& database, const ScreenRequest& request, int years)
        : m_database(database), m_company(request.code.trimmed().toInt()),
          m_isProfit(request.hChild.startsWith('P', Qt::CaseInsensitive)),
          m_isConsolidated(request.hChild.contains("CONSOLIDATED", Qt::CaseInsensitive)),
          m_tables([this](const LayoutRow& row) { return read(row); })
    {
        const TRecordSet company =
            database.select("SELECT N.DISP_TYPE, M.IND_S_NAME, M.HSE_S_NAME FROM MASTER M "
                            "LEFT JOIN NEWCOMPDATA N ON N.CO_CODE = M.CO_CODE "
                            "WHERE M.CO_CODE = ?",
                            {m_company});
        displayType = company.FieldAsString(0).trimmed();
        industry = company.FieldAsString(1);
        house = company.FieldAsString(2);
        if (displayType.isEmpty())
            displayType = "GEN";

        TRecordSet records = database.select("SELECT FIRST " + QString::number(years) + " * FROM " +
                                                 yearTable() + " WHERE CO_CODE = ? ORDER BY YRC DESC",
                                             {m_company});
        m_tables.add(records);
        for (; !records.Eof(); records.MoveNext())
            m_years << Year{records.FieldByNameAsInteger("YRC"), records.FieldByNameAsInteger("NOM")};
        if (m_years.isEmpty())
            return;
        layout = layoutRows(database.select("SELECT * FROM " + layoutTable("FINANCE_FMT") +
                                                " WHERE \"TYPE\" = ? AND BOP = ? AND DISPLAY_DETAILED = 'T' "
                                                "ORDER BY ROWNO",
                                            {displayType, kind()}));
    }

    QString displayType;
    QString industry;
    QString house;
    QList<LayoutRow> layout;

    bool isProfit() const { return m_isProfit; }
    QList<int> periods() const // newest first
    {
        QList<int> periods;
        for (const Year& year : m_years)
            periods << year.period;
        return periods;
    }
    int months(int period) const
    {
        for (const Year& year : m_years) {
            if (year.period == period)
                return year.months;
        }
        return 0;
    }
    // The year before; 0 when its books are missing.
    int periodBefore(int period) const
    {
        const auto at = periods().indexOf(period);
        if (at < 0 || at + 1 >= m_years.size())
            return 0;
        const int before = m_years.at(at + 1).period;
        return monthsBetween(before, period) < months(period) + 6 ? before : 0;
    }

    const FieldReader* record(const LayoutRow& row, int period)
    {
        return m_tables.record(row, {{"YRC", period}});
    }

    const LayoutFormula& formula(const LayoutRow& row)
    {
        const auto known = m_formulas.constFind(row.field);
        return known != m_formulas.cend() ? *known : *m_formulas.insert(row.field, LayoutFormula(row.field));
    }

    QList<LayoutRow> subItems(const LayoutRow& parent, bool all)
    {
        if (!m_subItems) {
            m_subItems = layoutRows(m_database.select("SELECT * FROM " + layoutTable("FINSUBDIV_FMT") +
                                                          " WHERE MAINTYPE = ? AND \"TYPE\" = ? "
                                                          "AND DISPLAY_DETAILED = 'F' ORDER BY ROWNO",
                                                      {kind(), displayType}));
        }
        QList<LayoutRow> items;
        for (const LayoutRow& item : *m_subItems) {
            if (item.parentField == parent.field && (all || !item.onlyInFull))
                items << item;
        }
        return items;
    }

private:
    struct Year
    {
        int period = 0;
        int months = 0;
    };

    QString kind() const { return m_isProfit ? "P" : "B"; }
    QString yearTable() const { return m_isConsolidated ? "CAG" : "AG"; }
    QString layoutTable(const QString& name) const { return m_isConsolidated ? "CONS" + name : name; }

    TRecordSet read(const LayoutRow& row)
    {
        const SqlValues values{m_company, m_years.last().period, m_years.first().period};
        if (!row.linkTable.isEmpty() && !row.linkField.isEmpty())
            return linkedRecords(m_database, yearTable(), row.linkField, row,
                                 "D.CO_CODE = ? AND D.YRC BETWEEN ? AND ?", values);
        static const QStringList known = {"AG",  "BS1",  "BS2",  "PL1",  "PL2", "NETBLOCK",
                                          "CAG", "CBS1", "CBS2", "CPL1", "CPL2"};
        if (!known.contains(row.table))
            return {};
        return m_database.select("SELECT * FROM " + row.table + " WHERE CO_CODE = ? AND YRC BETWEEN ? AND ?",
                                 values);
    }

    TFIBXConnection& m_database;
    int m_company;
    bool m_isProfit;
    bool m_isConsolidated;
    QList<Year> m_years;
    FigureTables m_tables;
    QHash<QString, LayoutFormula> m_formulas;
    std::optional<QList<LayoutRow>> m_subItems;
};

double sign(double value)
{
    return std::signbit(value) ? -1 : 1;
}

// Differences that should be 0 are often some billionths instead, and nothing can be measured by those.
bool isZero(double value)
{
    return std::abs(value) < 1e-6;
}

// The figures of one view.
class Figures
{
public:
    Figures(std::shared_ptr<Books> books, const Choices& choices, const MoneyView& money)
        : m_books(std::move(books)), m_choices(choices), m_money(money)
    {
        m_isAnnualised = m_books->isProfit() && choices.annual != Annuals.first();
        for (const LayoutRow& row : m_books->layout) {
            if (choices.view == CommonSize && row.inRatios && row.caption == choices.base)
                m_baseRow = row;
        }
    }

    Figure operator()(const LayoutRow& row, const StatementColumn& column) const
    {
        const int period = column.data.period;
        if (m_choices.view == Actual)
            return actual(row, period);
        if (m_choices.view == CommonSize)
            return share(row, period);
        if (m_choices.hasBaseYear())
            return index(row, period, m_choices.base.toInt());
        return change(row, period, m_books->periodBefore(period));
    }

private:
    std::optional<double> annualised(std::optional<double> value, int period) const
    {
        if (!m_isAnnualised || !value)
            return value;
        const int months = m_books->months(period);
        return months > 0 ? std::optional(*value / months * 12) : std::nullopt;
    }

    Figure actual(const LayoutRow& row, int period) const
    {
        const FieldReader* record = m_books->record(row, period);
        if (!record)
            return row.linkTable.isEmpty() ? "" : "NA";
        const std::optional<double> value = annualised(m_books->formula(row).figure(*record), period);
        if (!value && !row.parentField.isEmpty())
            return "";
        return value;
    }

    Figure share(const LayoutRow& row, int period) const
    {
        const FieldReader* record = m_books->record(row, period);
        const FieldReader* baseRecord = m_books->record(m_baseRow, period);
        if (!record || !baseRecord)
            return "NA";
        const std::optional<double> value = m_books->formula(row).figure(*record);
        const double base = m_books->formula(m_baseRow).value(*baseRecord);
        if (!value)
            return value;
        return isZero(base) ? Figure("UD") : Figure(*value / base * 100, "0.00");
    }

    std::optional<double> strict(const LayoutRow& row, int period) const
    {
        const FieldReader* record = m_books->record(row, period);
        return record ? annualised(m_books->formula(row).strictValue(*record), period) : std::nullopt;
    }

    Figure index(const LayoutRow& row, int period, int basePeriod) const
    {
        const std::optional<double> value = strict(row, period);
        const std::optional<double> base = strict(row, basePeriod);
        if (!value || !base || isZero(*value) || isZero(*base))
            return "UD";
        const double ratio = *value / *base;
        if (m_choices.view == GrowthIndex)
            return {ratio * 100 * sign(*base), "0.00"};
        if (ratio < 0)
            return "UD";
        const int years = std::abs(period / 100 - basePeriod / 100);
        const double growth = years == 0 ? 1 : std::pow(ratio, 1.0 / years);
        return {growth * 100 * (m_isAnnualised ? sign(*base) : 1), "0.00"};
    }

    Figure change(const LayoutRow& row, int period, int before) const
    {
        if (before == 0)
            return "NA";
        const std::optional<double> value = strict(row, period);
        const std::optional<double> old = strict(row, before);
        if (m_choices.view == Change)
            return value && old ? difference(row, {*value, period}, {*old, before}) : Figure("-");
        if (!value || !old || isZero(*value) || isZero(*old))
            return "UD";
        return {(*value - *old) / *old * 100 * sign(*old), "0.00"};
    }

    struct YearFigure
    {
        double value;
        int period;
    };

    // Each year counts at its own rate: sales that grow in rupees may shrink in dollars.
    Figure difference(const LayoutRow& row, const YearFigure& now, const YearFigure& before) const
    {
        const MoneyKind kind = moneyKind(row.currOpt, row.caption);
        const std::optional<double> value = m_money.shown(now.value, kind, now.period);
        const std::optional<double> old = m_money.shown(before.value, kind, before.period);
        return value && old ? Figure(*value - *old) : Figure("NA");
    }

    std::shared_ptr<Books> m_books;
    Choices m_choices;
    MoneyView m_money;
    bool m_isAnnualised = false;
    LayoutRow m_baseRow;
};

// The entries for "Base": years, or rows to compare with.
struct Bases
{
    QStringList texts;
    QString usual;
};

Bases baseYears(const Books& books, const QList<int>& shown)
{
    Bases bases;
    for (const int period : shown)
        bases.texts << QString::number(period);
    const int newest = books.periods().first();
    int usual = newest;
    for (const int period : shown) {
        if (period >= newest - 400)
            usual = std::min(usual, period);
    }
    bases.usual = QString::number(usual);
    return bases;
}

Bases baseRows(const Books& books)
{
    Bases bases;
    for (const LayoutRow& row : books.layout) {
        if (!row.inRatios || row.field.isEmpty())
            continue;
        bases.texts << row.caption;
        if (row.mark == (books.isProfit() ? "PLCS" : "BCS1"))
            bases.usual = row.caption;
    }
    return bases;
}

Bases basesFor(const Books& books, const Choices& choices, const QList<int>& shown)
{
    if (!choices.hasBase())
        return {};
    return choices.view == CommonSize ? baseRows(books) : baseYears(books, shown);
}

void showChoices(TFrmBsPL& window, const Books& books, const Choices& choices, const Bases& bases)
{
    window.setEntries("CmbDetail", Details)->selectText(choices.detail);
    window.setEntries("CmbAnnual", Annuals)->selectText(choices.annual);
    window.setEntries("CmbCommonsize", Views)->selectText(choices.view);
    QStringList lists{"CmbDetail"};
    if (books.isProfit())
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

    const auto books =
        std::make_shared<Books>(*g_Connection, request, g_FinanceYears + (choices.isChange() ? 1 : 0));
    QList<int> periods = books->periods();
    if (periods.isEmpty() || books->layout.isEmpty())
        return ScreenResult::noData();
    if (periods.size() > g_FinanceYears)
        periods.removeLast(); // only there to compare with
    if (!g_Session.settings.newestYearFirst())
        std::reverse(periods.begin(), periods.end());
    const Bases bases = basesFor(*books, choices, periods);
    choices.base = baseOf(bases, choices.base);

    StatementGrid statement;
    const bool showsMonths = books->isProfit() && choices.annual == Annuals.first();
    for (const int period : std::as_const(periods)) {
        QString heading = QString::number(period);
        if (showsMonths)
            heading += " (" + QString::number(books->months(period)) + ")";
        statement.columns << StatementColumn{heading, {.period = period}};
    }
    for (const LayoutRow& row : std::as_const(books->layout)) {
        if (choices.view == Actual || row.inRatios)
            statement.rows << row;
    }
    while (!statement.rows.isEmpty() && statement.rows.last().isSeparator())
        statement.rows.removeLast();
    statement.figure = Figures(books, choices, moneyFor(request, window));
    statement.isMoney = choices.view == Actual || choices.view == Change;
    statement.isConverted = choices.view == Change;
    if (choices.view == CommonSize)
        statement.unit = "% of " + choices.base;
    else if (choices.hasBaseYear())
        statement.unit = choices.base + " = 100";
    else if (choices.view == ChangeInPercent)
        statement.unit = "% change";
    if (choices.view == Actual) {
        const bool all = choices.detail == Details.last();
        statement.subItems = [books, all](const LayoutRow& row) { return books->subItems(row, all); };
        statement.allOpen = !choices.isCondensed();
        statement.splitColumns = g_SplitScreens;
    }

    window = openStatement(request, desk, statement);
    window->DisplayType = books->displayType;
    window->industryName = books->industry;
    window->houseName = books->house;
    window->setViewCaption(choices.view != Actual              ? choices.view
                           : books->isProfit() && !showsMonths ? choices.annual
                                                               : QString());

    window->setGo([window, &desk] { return desk.run("ShowCompanyStatement", window->request()); }, "Button1");
    showChoices(*window, *books, choices, bases);
    window->onChoice([window, books, periods](const QString&) {
        Choices now = choicesFor({}, window);
        const Bases bases = basesFor(*books, now, periods);
        now.base = baseOf(bases, now.base);
        showChoices(*window, *books, now, bases);
    });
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
