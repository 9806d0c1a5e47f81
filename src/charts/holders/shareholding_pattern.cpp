#include "core/database/connection.h"
#include "core/figures/layout_formula.h"
#include "core/session/session.h"
#include "platform/controls/list_combo.h"
#include "platform/controls/option_bar.h"
#include "platform/text/date_format.h"
#include "platform/windows/guard.h"
#include "platform/windows/messages.h"
#include "reports/list/chained_choices.h"
#include "reports/screen_registry.h"
#include "reports/statement/statement_grid.h"
#include "reports/windows/frm_share_price.h"

namespace {

const QString ReportsSql = "SELECT * FROM %1 WHERE CO_CODE = ? ORDER BY \"DATE\" DESC";
const QString LargeHoldersSql =
    "SELECT * FROM SHP1PER WHERE CO_CODE = ? AND \"DATE\" BETWEEN ? AND ? ORDER BY NAME";

const QString Condensed = "Condensed", Detailed = "Detailed", LargeHolders = "More than 1%";
const QString Latest = "Latest", Range = "Range";
constexpr QStringView DatePattern = u"dd/MM/yyyy";

// What can be told of a category of holders. Each row of the layout has a formula for it.
struct Kind
{
    const char* formula; // column of the layout
    const char* caption;
    const char* detailedCaption;
};
const QList<Kind> Kinds = {{"NOSHARE", "No of Shares", "No of Shares"},
                           {"PERSHAR", "% of Holding", "% of Holding"},
                           {"SHAREHOLDER", "Share Holders", "Share Holder"},
                           {"DEMSHARE", "Demat Shares", "Demat Share"}};

// Companies report in another format than they used to.
struct Format
{
    QString reports;
    QString layout;
    QString subItems;
    QString allKinds; // entry of the list
    int kinds;
};
const Format OldFormat{"HOLDINGSIND", "SHAREHOLDING_DISP_FMT", "HOLDING_SUB_DISP_FMT", "Both", 2};
const Format NewFormat{"NEWSHPA", "SHAREHOLDING_DISP_FMT_NEW", "HOLDING_SUB_DISP_FMT_NEW", "All", 4};

QList<Kind> kindsIn(const Format& format, const QString& view)
{
    return Kinds.mid(0, view == LargeHolders ? 2 : format.kinds);
}

// What the user wants to see.
struct Choices
{
    Choices(const QVariantMap& options, const Format& format, const QList<QDate>& dates)
        : view(options.value("view", Condensed).toString()),
          period(options.value("period", Latest).toString()),
          column(options.value("column", format.allKinds).toString()), from(dates.first()), to(dates.first())
    {
        if (period == Range) {
            const auto date = [&](const char* option) {
                return parseDate(options.value(option).toString(), DatePattern).value_or(dates.first());
            };
            from = date("since");
            to = date("until");
        }
        kinds = kindsIn(format, view);
        if (column != format.allKinds)
            kinds.removeIf([this](const Kind& kind) { return column != kind.caption; });
    }

    QString view;
    QString period;
    QString column;
    QDate from;
    QDate to;
    QList<Kind> kinds;
};

// A column for each kind of figure on each date.
QList<StatementColumn> columnsFor(const Choices& choices, QList<QDate> newestFirst)
{
    if (!g_Session.settings.newestYearFirst())
        std::reverse(newestFirst.begin(), newestFirst.end());
    QList<StatementColumn> columns;
    for (const QDate& date : std::as_const(newestFirst)) {
        if (date < choices.from || date > choices.to)
            continue;
        for (const Kind& kind : choices.kinds) {
            StatementColumn column{
                .heading = formatDate(date, DatePattern),
                .period = {.period = date.year() * 100 + date.month(), .number = date.day()},
                .key = kind.formula,
                .caption = kind.caption};
            if (choices.view == Detailed) {
                column.caption = column.heading;
                column.heading = kind.detailedCaption;
            }
            columns << column;
        }
    }
    return columns;
}

// Of the record with the date of the column; of large holders, also with the name that is the row's field.
FigureFunction figuresIn(TRecordSet records)
{
    return [records](const LayoutRow& row, const StatementColumn& column) mutable -> Figure {
        const BookPeriod& on = column.period;
        SqlValues key{{"DATE", QDate(on.period / 100, on.period % 100, on.number)}};
        if (records.HasField("NAME"))
            key.add("NAME", row.field);
        if (!records.MoveTo(key))
            return "";
        const Number figure = LayoutFormula(row.others.value(column.key)).figure(records);
        return figure ? Figure(figure.value(), column.key == "PERSHAR" ? "0.00" : "0") : Figure(" -");
    };
}

// The categories of holders.
void addCategories(StatementGrid& statement, const Format& format, bool isDetailed)
{
    QList<LayoutRow> items = readLayout(*g_Connection, format.subItems, {});
    for (LayoutRow& item : items)
        item.opens = false;
    const auto itemsOf = [items](const LayoutRow& row) {
        QList<LayoutRow> found = items;
        found.removeIf([&row](const LayoutRow& item) { return item.field != row.field; });
        return found;
    };
    statement.rows = readLayout(*g_Connection, format.layout, {.displayType = isDetailed ? "" : "GEN"});
    statement.rows.removeIf([&](const LayoutRow& row) {
        return isDetailed ? itemsOf(row).isEmpty() : row.other("DISPLAY_CON") != "T";
    });
    // A category that doesn't open has an item all the same, marked as one that is never shown.
    statement.subItems = [itemsOf](const LayoutRow& row) {
        QList<LayoutRow> found = itemsOf(row);
        found.removeIf([](const LayoutRow& item) { return item.other("DISPLAY_CON") != "F"; });
        return found;
    };
    statement.allOpen = isDetailed;
    statement.splitColumns = isDetailed || g_SplitScreens;
}

// Those who are named since they hold more than one per cent.
void addLargeHolders(StatementGrid& statement, TRecordSet holders)
{
    for (; !holders.Eof(); holders.MoveNext()) {
        const QString name = holders.FieldByNameAsString("NAME").trimmed();
        if (statement.rows.isEmpty() || statement.rows.last().field.compare(name, Qt::CaseInsensitive) != 0)
            statement.rows << LayoutRow{.rowNo = int(statement.rows.size()),
                                        .field = name,
                                        .caption = name,
                                        .others = {{"NOSHARE", "NOOFSHARES"}, {"PERSHAR", "PERSTAKE"}}};
    }
}

// A range that would end before it begins ends where it begins.
void checkRange(TfrmSharePrice& window)
{
    if (window.pnlBottom->control("cmbTo"))
        return;
    auto* to = window.pnlBottom->get<ListCombo>("cmbTo");
    connectGuarded(to, &ListCombo::chosen, &window, [&window, to] {
        const QString from = window.cmbFrom->currentText();
        if (parseDate(to->currentText(), DatePattern) >= parseDate(from, DatePattern))
            return;
        to->selectText(from);
        Messages::show("From date is less than To date");
    });
}

// The lists below the grid.
void showLists(TfrmSharePrice& window, const Format& format, const QList<QDate>& dates)
{
    QStringList texts;
    for (const QDate& date : dates)
        texts << formatDate(date, DatePattern);
    const auto datesOfRange = [texts](const QVariantMap& chosen) {
        return ChoiceEntries{chosen.value("period") == Range ? texts : QStringList()};
    };
    const auto columns = [&format](const QVariantMap& chosen) {
        ChoiceEntries entries;
        for (const Kind& kind : kindsIn(format, chosen.value("view").toString()))
            entries.texts << kind.caption;
        entries.chosen = int(entries.texts.size());
        entries.texts << format.allKinds;
        return entries;
    };
    checkRange(window);
    showChoices(
        window,
        {{.list = "cmbAdjustment",
          .option = "view",
          .entries = ChoiceEntries{{Condensed, Detailed, LargeHolders}}.always()},
         {.list = "cmbPeriod", .option = "period", .entries = ChoiceEntries{{Latest, Range}}.always()},
         {.list = "cmbFrom", .option = "since", .isTime = true, .entries = datesOfRange},
         {.list = "cmbTo", .option = "until", .isTime = true, .entries = datesOfRange},
         {.list = "cmbTemp2", .option = "column", .entries = columns}});
    for (const auto& [list, hint] : {std::pair("cmbAdjustment", "View"),
                                     {"cmbPeriod", "Dates"},
                                     {"cmbFrom", "From"},
                                     {"cmbTo", "To"},
                                     {"cmbTemp2", "Figures"}})
        window.pnlBottom->control(list)->setToolTip(hint);
}

// Who holds the shares of a company. Options: "view", "period", "since", "until" and "column", as the lists
// below the grid offer them.
ScreenResult ShowShareholdingPattern(const ScreenRequest& request, Desk& desk)
{
    const Format& format = request.hChild.endsWith('W', Qt::CaseInsensitive) ? NewFormat : OldFormat;
    const int company = request.code.trimmed().toInt();
    TRecordSet records = g_Connection->select(ReportsSql.arg(format.reports), {company});
    QList<QDate> dates;
    for (; !records.Eof(); records.MoveNext())
        dates << records.FieldByNameAsDate("DATE");
    if (dates.isEmpty())
        return ScreenResult::noData();
    const Choices choices(request.options, format, dates);

    StatementGrid statement;
    statement.unit = "Description as on";
    statement.isMoney = false;
    statement.columns = columnsFor(choices, dates);
    if (choices.view == LargeHolders) {
        records = g_Connection->select(LargeHoldersSql, {company, choices.from, choices.to});
        addLargeHolders(statement, records);
    } else {
        addCategories(statement, format, choices.view == Detailed);
    }
    statement.figure = figuresIn(records);
    if (statement.rows.isEmpty() || statement.columns.isEmpty())
        return ScreenResult::noData();

    auto* window = openGrid<TfrmSharePrice>(request, desk, statementDocument(statement));
    followStatement(*window, statement);
    showLists(*window, format, dates);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowShareholdingPattern", ShowShareholdingPattern);
});

} // namespace
