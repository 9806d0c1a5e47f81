#include "core/database/connection.h"
#include "core/prices/risk.h"
#include "platform/grid/grid_document.h"
#include "platform/text/date_format.h"
#include "platform/text/today.h"
#include "reports/blocks/holders.h"
#include "reports/blocks/peers.h"
#include "templates/sections/template_section.h"

namespace {

constexpr int HolderDates = 4;
constexpr int ShownPeers = 5;
constexpr int LastColumn = 9;
constexpr int PriceAndVolumeChart = 15; // in GRAPHMASTER

int addBoldRow(SectionSheet& sheet, const QStringList& texts)
{
    const int row = sheet.addRows(1);
    for (int column = 0; column < texts.size(); ++column) {
        sheet.grid.setText(column, row, texts.at(column));
        sheet.grid.setBold(column, row);
    }
    return row;
}

void addHolders(SectionSheet& sheet)
{
    const Holders holders = readHolders(sheet.company.database(), sheet.company.company(), HolderDates);
    if (holders.dates.size() < HolderDates)
        return;
    sheet.addRows(1);
    sheet.addHeading(
        "Breakup of Foreign + Institution + investor holding data (Presently more than 1% only available)");
    QStringList captions{"Name of the Company"};
    for (const QDate& date : holders.dates) {
        const QString month = formatDate(date, u"MMMM yy");
        captions << month + "(shares)" << month + "%";
    }
    addBoldRow(sheet, captions);

    QList<Number> totals(captions.size(), 0);
    const auto write = [&](int column, int row, const Number& figure, const QString& pattern) {
        sheet.write(column, row, figure ? figure : Number(0), figure ? pattern : "0.00");
        totals[column] += figure.value();
    };
    for (const Holder& holder : holders.all) {
        // Who held shares at the oldest date alone is no holder any more.
        const auto isThere = [](const Holder::Holding& holding) { return bool(holding.stake); };
        if (std::none_of(holder.holdings.begin(), holder.holdings.end() - 1, isThere))
            continue;
        const int row = sheet.addRows(1);
        sheet.grid.setText(0, row, holder.name);
        for (int i = 0; i < HolderDates; ++i) {
            write(2 * i + 1, row, holder.holdings.at(i).shares, {});
            write(2 * i + 2, row, holder.holdings.at(i).stake, "0.00");
        }
    }
    const int row = sheet.addRows(1);
    sheet.grid.setText(0, row, "TOTAL");
    for (int column = 1; column < totals.size(); ++column)
        sheet.write(column, row, totals.at(column), column % 2 ? "0" : "0.00");
}

// What companies are compared by. That of the industry is the mean of its companies, or a ratio of their
// sums; those without it don't count.
struct Comparison
{
    QString caption;
    Number (*value)(const Peer&);
    Number (*divisor)(const Peer&) = nullptr;

    Number of(const Peer& peer) const { return divisor ? value(peer) / divisor(peer) : value(peer); }
    Number of(const QList<Peer>& industry) const
    {
        Number sum, parts;
        int count = 0;
        for (const Peer& peer : industry) {
            if (!of(peer))
                continue;
            sum = count == 0 ? value(peer) : sum + value(peer);
            parts = divisor ? (count == 0 ? divisor(peer) : parts + divisor(peer)) : Number(count + 1);
            ++count;
        }
        return sum / parts;
    }
};

const Comparison Comparisons[] = {
    {"P/E", [](const Peer& peer) { return peer.priceEarnings; }},
    {"Sales/mkt cap", [](const Peer& peer) { return peer.sales; },
     [](const Peer& peer) { return peer.marketValue; }},
    {"RONW%", [](const Peer& peer) { return peer.returnOnNetWorth; }},
    {"CAGR (Sales)",
     [](const Peer& peer) { return compoundGrowth(peer.sales, peer.salesBefore, peer.years); }},
    {"CAGR ( EPS)", [](const Peer& peer) { return compoundGrowth(peer.eps, peer.epsBefore, peer.years); }},
    {"EV/EBIDTA", [](const Peer& peer) { return peer.marketValue + peer.borrowed; },
     [](const Peer& peer) { return peer.profit; }},
    {"Debt - Equity Ratio", [](const Peer& peer) { return peer.debtEquity; }},
    {"Price/BV", [](const Peer& peer) { return peer.price; },
     [](const Peer& peer) { return peer.bookValue; }},
};

void addPeers(SectionSheet& sheet)
{
    constexpr int betaColumn = 9;
    sheet.addRows(1);
    sheet.addHeading("(Top 5 cos. Sales Turnover Wise) + The main company");
    QStringList captions{"Industry Positioning and comparison with the peers"};
    for (const Comparison& comparison : Comparisons)
        captions << comparison.caption;
    addBoldRow(sheet, captions << "Price Beta");

    TFIBXConnection& database = sheet.company.database();
    QList<Peer> industry = readPeers(database, sheet.company.company());
    industry.removeIf([](const Peer& peer) { return peer.years == 0; }); // they have no growth to compare
    if (industry.isEmpty())
        return;
    const DateRange lastYear{today().addDays(-365), today()};
    const DayPrices sensex = readDays(database, Exchange::Bse, SensexCode, lastYear);
    const auto write = [&sheet](int row, const auto& compared) {
        int column = 1;
        for (const Comparison& comparison : Comparisons) {
            const Number figure = comparison.of(compared);
            sheet.write(column++, row, figure ? figure : Number(0), figure ? "0.000" : "0");
        }
    };
    for (int i = 0; i < industry.size(); ++i) {
        const Peer& peer = industry.at(i);
        if (i >= ShownPeers && peer.company != sheet.company.company())
            continue;
        const int row = sheet.addRows(1);
        sheet.grid.setText(0, row, peer.name.isEmpty() ? "NA" : peer.name);
        write(row, peer);
        const ShareRisk risk(readDays(database, Exchange::Bse, peer.company, lastYear), sensex);
        const Number beta = risk.beta(lastYear, Variance::Sample);
        sheet.write(betaColumn, row, beta ? beta : Number::emptyField(), "0.0000");
    }
    write(addBoldRow(sheet, {"Average Industry"}), industry);
}

// Rows of the table, and how the columns of the procedure that gives them begin.
constexpr struct
{
    const char* caption;
    const char* columns;
} Volumes[] = {
    {"Weekly Average Qty", "OWEEK"},
    {"Fortnightly Average Qty", "OFORTNIGHT"},
    {"Monthly Average Qty", "OMONTH"},
    {"Quartely Average Qty", "OQUARTER"},
    {"Half Yearly Average Qty", "OHALF"},
    {"Yearly Average Qty", "OFULL"},
    {"Monthly Absolute Minimum Qty ", "OMONTHMIN"},
    {"Quarterly Absolute Minimum Qty", "OQUARTERMIN"},
};

void addVolumes(SectionSheet& sheet)
{
    const int above = sheet.addRows(1);
    const int heading =
        addBoldRow(sheet, {"Volumes Data", "(NSE + BSE)", "Futures", "Average price of Equity"});

    const TRecordSet figures =
        sheet.company.database().select("SELECT * FROM ZRELMGLANCE(?)", {sheet.company.company()});
    const char* const endings[] = {"", "F", "E"};
    Number least[3];
    for (const auto& [caption, columns] : Volumes) {
        const int row = sheet.addRows(1);
        sheet.grid.setText(0, row, caption);
        for (int i = 0; i < 3 && !figures.Eof(); ++i) {
            const QString column = QString(columns) + endings[i];
            const Number figure = figures.FieldByNameIsNull(column)
                                      ? Number::emptyField()
                                      : Number(figures.FieldByNameAsFloat(column));
            sheet.write(i + 1, row, figure, "0.000");
            if (least[i].isMissing())
                least[i] = figure.value();
            else if (figure && figure.value() < least[i].value())
                least[i] = figure;
        }
    }
    const int last = addBoldRow(sheet, {"Minimum of the above"});
    for (int i = 0; i < 3 && !figures.Eof(); ++i)
        sheet.write(i + 1, last, least[i], "0.000");

    constexpr int chartColumn = 4;
    sheet.grid.setText(chartColumn, above, "PRICE VOLUME Line chart for last 1 Year");
    sheet.grid.setBold(chartColumn, above);
    sheet.grid.merge(chartColumn, above, LastColumn, above);
    const QRect cells(QPoint(chartColumn, heading), QPoint(LastColumn, last));
    sheet.grid.merge(cells);
    sheet.charts << PlacedChart{
        cells, graphMasterChart(sheet.company.database(), PriceAndVolumeChart, sheet.company.company())};
}

void ShowHoldersPeersVolumesSection(SectionSheet& sheet)
{
    sheet.grid.setColCount(std::max(sheet.grid.colCount(), LastColumn + 1));
    addHolders(sheet);
    addPeers(sheet);
    addVolumes(sheet);
}

const TemplateSectionFile section("SCHEDULEDETCAG", ShowHoldersPeersVolumesSection);

} // namespace
