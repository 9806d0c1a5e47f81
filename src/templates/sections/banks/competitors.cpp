#include "platform/grid/grid_document.h"
#include "reports/blocks/peers.h"
#include "templates/sections/banks/profile_blocks.h"

namespace {

constexpr int ShownCompanies = 10;
constexpr int Years = 2; // of each

Number sales(const BlockColumn& c)
{
    return c["AG.STO"] - c["AG.EXD"];
}

// What is known of today stands beside the latest year alone.
Number today(const BlockColumn& c, const QString& column)
{
    return c.isFirst() ? c.company().latest("LATESTEQC." + column) : Number::emptyField();
}
Number quotedToday(const BlockColumn& c, const QString& column)
{
    return c.isFirst() ? quoted(c.company(), "LATESTEQC." + column) : Number::emptyField();
}

const BlockRow Rows[] = {
    {"Sales", sales},
    {"Net Profit", [](auto& c) { return c["AG.NP"]; }},
    {"Net Profit Ratio", [](auto& c) { return c["AG.NP"] / sales(c) * 100; }},
    {"Debt- Equity Ratio",
     [](auto& c) {
         return (c["AG.SLOAN"] + c["AG.TOTOLOAN"]).whole() / (c["AG.SHARECAP"] + c["BS1.RES"]).whole();
     }},
    {"Equity", [](auto& c) { return c["BS1.EQC"]; }},
    {"Promoter Holding (%)", [](auto& c) { return c["NEWSHPA.PPFSUBTOT"] + c["NEWSHPA.PPMSUBTOT"]; }},
    {"Institutional Holding (%)", [](auto& c) { return c["NEWSHPA.PPISUBTOT"]; }},
    {"EPS (Rs.)", annualEps},
    {"Market Capitalization*", [](auto& c) { return quotedToday(c, "MCAP"); }},
    {"CMP (Rs.) (NSE)", [](auto& c) { return today(c, "NSEPRICE"); }},
    {"P/E", [](auto& c) { return quotedToday(c, "DLYPERAT"); }},
};

// The largest by market value, the company itself among them; listed ones without a price come last.
QList<Peer> competitors(TFIBXConnection& database, int company)
{
    QList<Peer> industry = readPeers(database, company);
    industry.removeIf([](const Peer& peer) { return !peer.isListed; });
    std::ranges::stable_sort(industry, std::greater<>(),
                             [](const Peer& peer) { return peer.marketValue.value(); });
    return industry.mid(0, ShownCompanies);
}

} // namespace

void addCompetitors(SectionSheet& sheet, const QString& industry)
{
    TFIBXConnection& database = sheet.company.database();
    const QList<Peer> companies = competitors(database, sheet.company.company());
    if (companies.isEmpty())
        return;
    GridDocument& grid = sheet.grid;
    const int heading = sheet.addRows(6) + 1;
    const int names = heading + 4;
    const int first = sheet.addRows(int(std::size(Rows)));
    const auto writeBold = [&grid](int column, int row, const QString& text) {
        grid.setText(column, row, text);
        grid.setBold(column, row);
    };
    writeBold(0, heading + 2, "Industry:");
    writeBold(1, heading + 2, industry);
    grid.merge(1, heading + 2, TextColumns, heading + 2);
    writeBold(0, names, "Competitors Name :");

    int column = 1;
    for (const Peer& peer : companies) {
        CompanyFigures figures(database, peer.company);
        SectionSheet columns(grid, figures);
        columns.missing.clear();
        const QList<int> years = figures.years().mid(0, Years);
        if (column == 1)
            writeBold(0, heading, "Competitors Analysis - " + QString::number(years.value(0)));
        columns.fillBlock(first, Rows, years, column);
        for (const int year : years)
            writeHeading(grid, column++, names, peer.name + "-" + QString::number(year));
    }
}
