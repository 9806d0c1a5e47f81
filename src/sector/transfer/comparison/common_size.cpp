#include "platform/text/date_format.h"
#include "reports/screen_registry.h"
#include "reports/screen_request.h"
#include "reports/statement/statement_grid.h"
#include "sector/transfer/comparison/chosen_companies.h"
#include "sector/transfer/comparison/cost_structure.h"

namespace {

QString monthOf(int period)
{
    return formatDate(QDate(period / 100, period % 100, 1), u"MMM yyyy");
}

// One of the three comparisons: all rows as parts of a base, company by company.
struct CommonSize
{
    QString base;
    QString unit;
    const char* noBase;          // part of nothing
    bool needsCompanies = false; // without any a message; else the rows alone
};

const CommonSize OfCosts{CostStructure::Costs, "% of cost of goods sold", ""};
const CommonSize OfSales{CostStructure::Sales, "% of operating income", "0.00", true};
const CommonSize OfProfit{CostStructure::Profit, "% of profit before interest and tax", ""};

ScreenResult compareParts(const ScreenRequest& request, Desk& desk, const CommonSize& screen)
{
    const auto parts = std::make_shared<CostStructure>(chosenCompanies(request), CostStructure::Year::Latest);
    QList<ChosenYear> years;
    for (const QString& code : request.codes) {
        if (const int period = parts->period(code.toInt()))
            years << ChosenYear{code.toInt(), period};
    }
    if (years.isEmpty() && screen.needsCompanies)
        return ScreenResult::message("No data Found");
    sortChosen(years, request);

    StatementGrid statement{
        .unit = screen.unit, .headingName = "Year", .rows = parts->rows(), .isMoney = false};
    for (const ChosenYear& year : std::as_const(years))
        statement.columns << columnOf(year, request, monthOf(year.period));
    statement.figure = [parts, screen](const LayoutRow& row, const StatementColumn& column) -> Figure {
        const int company = column.key.toInt();
        const Number value = parts->value(row.field, company), base = parts->value(screen.base, company);
        if (!value || !base)
            return "";
        return base.isZero() ? Figure(screen.noBase) : Figure((value / base * 100).value(), "0.00");
    };
    ScreenRequest shown = request;
    shown.coName = "Compare";
    return ScreenResult::window(openStatement<TfrmChild>(shown, desk, statement));
}

// The rows that are themselves what the others are compared with.
bool isBase(const LayoutRow& row)
{
    return QStringList{"Total operating income", "Total cost of goods sold",
                       "Net Profit before interest and tax"}
        .contains(row.caption);
}

double partOf(double value, double base)
{
    return base == 0 ? 0 : value / base * 100;
}

// One company's parts of its sales, its costs and its profit.
ScreenResult showBenchmark(const ScreenRequest& request, Desk& desk)
{
    ScreenRequest one = request;
    one.codes = QStringList{request.code};
    const int company = request.code.toInt();
    const auto parts =
        std::make_shared<CostStructure>(chosenCompanies(one), CostStructure::Year::LatestComplete);
    const int period = parts->period(company);
    if (period == 0)
        return ScreenResult::nothing();

    const auto of = [parts, company](const QString& base) { return Number(parts->value(base, company)); };
    const QHash<QString, Number> bases = {{"Sales", of(CostStructure::Sales)},
                                          {"Cost", of(CostStructure::Costs)},
                                          {"Profit", of(CostStructure::Profit)}};
    StatementGrid statement{
        .unit = "Year", .headingName = "Benchmark", .rows = parts->rows(), .isMoney = false};
    for (const char* base : {"Sales", "Cost", "Profit"})
        statement.columns << StatementColumn{
            .heading = base, .period = {.period = period}, .key = base, .caption = monthOf(period)};
    statement.figure = [parts, bases, company](const LayoutRow& row,
                                               const StatementColumn& column) -> Figure {
        const std::optional<double> value = parts->value(row.field, company);
        const Number base = bases.value(column.key);
        if (!value || !base)
            return "";
        const double part = partOf(*value, base.value());
        if (column.key == "Sales" && isBase(row) && std::lround(part) == 0)
            return " - ";
        return Figure(part, "0.00");
    };
    auto* window = openStatement<TfrmChild>(request, desk, statement);
    GridDocument& grid = window->document();
    for (const LayoutRow& row : parts->rows()) {
        const std::optional<double> value = isBase(row) ? parts->value(row.field, company) : std::nullopt;
        for (int i = 0; value && i < statement.columns.size(); ++i) {
            if (std::lround(partOf(*value, bases.value(statement.columns.at(i).key).value())) == 100)
                grid.setBold(1 + i, grid.findRow(row.caption, 0));
        }
    }
    return ScreenResult::window(window);
}

ScreenRegistry::Opener comparison(const CommonSize& screen)
{
    return
        [&screen](const ScreenRequest& request, Desk& desk) { return compareParts(request, desk, screen); };
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("Costs", comparison(OfCosts));
    registry.add("Sales", comparison(OfSales));
    registry.add("Profit", comparison(OfProfit));
    registry.add("ShowTPBenchmark", showBenchmark);
});

} // namespace
