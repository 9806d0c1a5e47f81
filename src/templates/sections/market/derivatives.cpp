#include "core/database/connection.h"
#include "core/database/record_set.h"
#include "platform/grid/grid_document.h"
#include "platform/text/date_format.h"
#include "templates/sections/market/contracts.h"
#include "templates/sections/template_section.h"

namespace {

constexpr int ShownDays = 5;
constexpr int AverageDays = 5;
constexpr int ReadDays = ShownDays + AverageDays - 1;

// Rows of the template.
constexpr int FirstRatio = 17;
constexpr int FirstStrike = 25;
constexpr int Strikes = 10;
constexpr int FirstDay = 37;
const QRect ChartCells(0, 7, 4, 9);
constexpr int ChartRowHeight = 28; // leaves room for the titles of both axes

const QString Shortest; // pattern

void writeDate(GridDocument& grid, int column, int row, const QDate& date)
{
    grid.setText(column, row, formatDate(date, u"dd/MM/yyyy"));
}

// The nearest future and the calls for each put, on the latest day and the one before.
void writeLatest(SectionSheet& sheet, const QList<ContractDay>& days)
{
    const ContractDay latest = days.value(0), before = days.value(1);
    const auto write = [&sheet](int column, int row, const Number& figure) {
        if (figure)
            sheet.write(column, row, figure);
    };
    write(2, 3, before.futureClose);
    for (int i = 0; i < 2; ++i) {
        const ContractDay& day = i == 0 ? latest : before;
        write(1 + i, 4, day.futureClose);
        write(1 + i, 5, day.futureOpen);
        write(1 + i, 6, day.callsToPuts());
    }
    for (int row = 3; row <= 6; ++row)
        write(3, row, growth(sheet.grid.number(1, row), sheet.grid.number(2, row)));
    for (int i = 0; i < std::min(ShownDays, int(days.size())); ++i) {
        const Number ratio = days.at(i).callsToPuts();
        writeDate(sheet.grid, 0, FirstRatio + i, days.at(i).date);
        sheet.write(1, FirstRatio + i, ratio ? ratio : Number(0), "0.000");
    }
}

// Contracts at each strike price of the latest two days; calls and puts stand beside their own.
void writeStrikes(SectionSheet& sheet, const QList<ContractDay>& days)
{
    GridDocument& grid = sheet.grid;
    const ContractDay latest = days.value(0), before = days.value(1);
    std::map<double, std::pair<ContractDay::Strike, ContractDay::Strike>> strikes;
    for (const auto& [price, strike] : latest.strikes)
        strikes[price].first = strike;
    for (const auto& [price, strike] : before.strikes)
        strikes[price].second = strike;

    for (const int column : {1, 5}) {
        writeDate(grid, column, FirstStrike - 1, latest.date);
        writeDate(grid, column + 1, FirstStrike - 1, before.date);
    }
    ChartSeries calls{.name = "CA", .kind = SeriesKind::Bar, .colour = Qt::red, .points = {}};
    ChartSeries puts{.name = "PA", .kind = SeriesKind::Bar, .colour = Qt::blue, .points = {}};
    Number totals[8];
    int row = FirstStrike;
    for (const auto& [price, strike] : strikes) {
        if (row == FirstStrike + Strikes)
            break;
        const auto& [now, then] = strike;
        sheet.write(0, row, price, "0");
        const std::pair<int, Number> figures[] = {
            {1, now.calls}, {2, then.calls}, {3, now.calls - then.calls},
            {5, now.puts},  {6, then.puts},  {7, now.puts - then.puts},
        };
        for (const auto& [column, figure] : figures) {
            sheet.write(column, row, figure, Shortest);
            totals[column] = totals[column].value() + figure.value();
        }
        const QString label = grid.text(0, row);
        calls.add(label, now.calls.value());
        puts.add(label, now.puts.value());
        ++row;
    }
    for (const int column : {1, 2, 3, 5, 6, 7})
        sheet.write(column, FirstStrike + Strikes, totals[column], Shortest);

    ChartDocument chart;
    chart.title = "Options OI";
    chart.xKind = XKind::Text;
    chart.xTitle = "Strike";
    chart.panes[0].left.title = "Number of Contracts";
    chart.series = {calls, puts};
    grid.merge(ChartCells);
    for (int chartRow = ChartCells.top(); chartRow <= ChartCells.bottom(); ++chartRow)
        grid.setRowHeight(chartRow, ChartRowHeight);
    sheet.charts << PlacedChart{ChartCells, chart};
}

struct Price
{
    QDate date;
    Number close;
    Number marketValue; // in crores
};

QList<Price> readPrices(TFIBXConnection& database, int company, const QDate& upTo)
{
    QList<Price> prices;
    for (TRecordSet day =
             database.select("SELECT FIRST (?) \"DATE\", \"CLOSE\", DMCAP FROM DLYPRICENSE "
                             "WHERE CO_CODE = ? AND \"DATE\" <= ? AND \"CLOSE\" > 0 ORDER BY \"DATE\" DESC",
                             {ReadDays, company, upTo});
         !day.Eof(); day.MoveNext())
        prices << Price{day.FieldAsDate(0), day.FieldAsNumber(1), day.FieldAsNumber(2)};
    return prices;
}

// From one place on; missing with fewer days.
template <class Value>
Number average(int first, int count, Value value)
{
    if (first + AverageDays > count)
        return {};
    Number sum = 0;
    for (int i = first; i < first + AverageDays; ++i)
        sum += value(i);
    return sum.whole() / AverageDays;
}

// What open contracts are worth, in crores, beside the company's market value.
void writeDays(SectionSheet& sheet, const QList<ContractDay>& days)
{
    constexpr double crore = 10000000;
    constexpr double lakh = 100000;
    const QList<Price> prices =
        readPrices(sheet.company.database(), sheet.company.company(), days.first().date);
    const auto priceOf = [&prices](const QDate& date) {
        return std::ranges::find(prices, date, &Price::date);
    };
    const auto worth = [&](const ContractDay& day, double open) {
        const auto price = priceOf(day.date);
        return price == prices.end() ? Number() : open * price->close / crore;
    };
    for (int i = 0; i < std::min(ShownDays, int(days.size())); ++i) {
        const ContractDay& day = days.at(i);
        const auto upToDay =
            std::ranges::find_if(prices, [&day](const Price& price) { return price.date <= day.date; });
        const auto price = priceOf(day.date);
        const Number marketValue = price == prices.end() ? Number() : price->marketValue;
        const int row = FirstDay + i;
        const Number options = worth(day, day.optionsOpen()), futures = worth(day, day.futuresOpen);
        const Number meanWorth = average(i, int(days.size()), [&](int at) {
            return worth(days.at(at), days.at(at).optionsOpen() + days.at(at).futuresOpen);
        });
        const Number meanValue = average(int(upToDay - prices.begin()), int(prices.size()),
                                         [&](int at) { return prices.at(at).marketValue; });
        writeDate(sheet.grid, 0, row, day.date);
        sheet.write(1, row, options + futures);
        sheet.write(2, row, options);
        sheet.write(3, row, futures);
        sheet.write(5, row, day.optionsOpen(), "0");
        sheet.write(6, row, day.futuresOpen, "0");
        sheet.write(7, row, day.optionsOpen() + day.futuresOpen, "0");
        sheet.write(8, row, marketValue);
        sheet.write(9, row, meanValue, "0");
        sheet.write(10, row, meanWorth);
        sheet.write(11, row, (options + futures) / marketValue * lakh);
        sheet.write(12, row, meanWorth / meanValue * lakh);
    }
}

void ShowDerivativesSection(SectionSheet& sheet)
{
    constexpr int hiddenColumn = 4;
    sheet.missing.clear();
    sheet.grid.setColWidth(hiddenColumn, 0);
    const QList<ContractDay> days =
        readContracts(sheet.company.database(), sheet.company.company(), ReadDays);
    sheet.addRows(ShownDays);
    if (days.isEmpty())
        return;
    writeLatest(sheet, days);
    writeStrikes(sheet, days);
    writeDays(sheet, days);
}

const TemplateSectionFile section("SCHEDULEDETMELVARD", ShowDerivativesSection);

} // namespace
