#include "core/database/connection.h"
#include "core/prices/risk.h"
#include "platform/grid/grid_document.h"
#include "platform/text/date_format.h"
#include "templates/sections/banks/profile_blocks.h"
#include "templates/sections/market/share_prices.h"

namespace {

constexpr double Crore = 1e7;
constexpr int YearBesideSensex = 5; // in GRAPHMASTER

// Of the closing prices of six months.
Number averagePrice(CompanyFigures& company)
{
    constexpr int months = 6;
    const DayPrices days = readShare(company, Exchange::Bse, months);
    Number sum = 0;
    int count = 0;
    for (const DayPrice& day : days) {
        if (day.date <= days.back().date.addMonths(-months))
            continue;
        sum += day.close;
        ++count;
    }
    return sum / count;
}

QString beta(Exchange exchange, int index, int company)
{
    return riskText(CalcBeta(exchange, index, company, daysUpToLastPrice(exchange, company)));
}

void addPrices(SectionSheet& sheet, const Number& shares, const Number& average)
{
    CompanyFigures& company = sheet.company;
    const auto latest = [&company](const char* column) {
        return company.latest(QString("LATESTEQC.") + column);
    };
    const Number eps = latest("LATEPS");
    const Number priceEarnings = eps.value() > 0   ? latest("NSEPRICE") / eps
                                 : eps.value() < 0 ? Number()
                                                   : eps;
    const struct
    {
        const char* caption;
        Number figure;
        QString pattern = "0.00";
    } figures[] = {
        {"No. of Shares", shares, "0"},
        {"Face Value Per Share (Rs)", latest("FV")},
        {"Total Equity (Rs. Cr)", latest("LATEQC")},
        {"Market Cap.(Rs. Cr) (BSE)", latest("MCAP")},
        {"Market Cap.(Rs. Cr) (NSE)", latest("NSEMCAP")},
        {"CMP (Rs) (BSE)", latest("DLYPRICE")},
        {"CMP (Rs) (NSE)", latest("NSEPRICE")},
        {"52 Week High (Rs) (BSE)", latest("HIGH52")},
        {"52 Week Low (Rs) (BSE)", latest("LOW52")},
        {"52 Week High (Rs) (NSE)", latest("NHIGH52")},
        {"52 Week Low (Rs) (NSE)", latest("NLOW52")},
        {"6 months Avg. Price", average},
        {"Latest EPS", eps},
        {"Latest P/E (BSE) ", latest("DLYPERAT")},
        {"Latest P/E (NSE) ", priceEarnings},
    };
    GridDocument& grid = sheet.grid;
    const auto addRow = [&](const QString& caption) {
        const int row = sheet.addRows(1);
        grid.setText(0, row, caption);
        return row;
    };
    sheet.addRows(1);
    sheet.addHeading("Share Price & Related Details");
    const QDate day =
        company.database()
            .selectValue("SELECT PRICEDATE FROM LATESTEQC WHERE CO_CODE = ?", {company.company()})
            .toDate();
    addRow(day.isValid() ? formatDate(day, u"dd/MM/yyyy") : QString());
    for (const auto& [caption, figure, pattern] : figures)
        sheet.write(1, addRow(caption), figure, pattern);
    const std::pair<QString, QString> betas[] = {
        {"Beta (Sensex)", beta(Exchange::Bse, SensexCode, company.company())},
        {"Beta (Nifty)", beta(Exchange::Nse, NiftyCode, company.company())},
    };
    for (const auto& [caption, text] : betas) {
        const int row = addRow(caption);
        grid.setText(1, row, text);
        grid.setAlign(1, row, Qt::AlignRight);
    }
}

constexpr struct
{
    const char* caption;
    const char* nse;
    const char* bse;
} Volumes[] = {
    {"Monthly", "AVGVOL.MNAVGVOL", "AVGVOL.MBAVGVOL"},
    {"Quarterly", "AVGVOL.QNAVGVOL", "AVGVOL.QBAVGVOL"},
    {"Half Yearly", "AVGVOL.HNAVGVOL", "AVGVOL.HBAVGVOL"},
    {"Yearly", "AVGVOL.YNAVGMVOL", "AVGVOL.YBAVGMVOL"},
};

void addVolumes(SectionSheet& sheet, const Number& average)
{
    GridDocument& grid = sheet.grid;
    sheet.addRows(1);
    sheet.addHeading("SHARE PRICE - AVERAGE VOLUME");
    const int headings = sheet.addRows(2);
    const QString captions[] = {"NSE",
                                "BSE",
                                "Total",
                                "6 months Avg. Price (Rs.)",
                                "Value at 6 months Avg. Price (Rs. Cr)",
                                " CMP   (Rs.) ",
                                "Value at CMP  (Rs. Cr.)"};
    for (int i = 0; i < int(std::size(captions)); ++i)
        writeHeading(grid, i + 1, headings, captions[i]);

    const Number price = quoted(sheet.company, "LATESTEQC.DLYPRICE");
    Number least;
    for (const auto& [caption, nseColumn, bseColumn] : Volumes) {
        const int row = sheet.addRows(1);
        grid.setText(0, row, caption);
        const Number nse = sheet.company.latest(nseColumn), bse = sheet.company.latest(bseColumn);
        const Number volume = nse + bse;
        const Number atAverage = average * volume / Crore, atPrice = price * volume / Crore;
        sheet.write(1, row, nse, "0");
        sheet.write(2, row, bse, "0");
        sheet.write(3, row, volume, "0");
        sheet.write(4, row, average);
        sheet.write(5, row, atAverage);
        sheet.write(6, row, price);
        sheet.write(7, row, atPrice);
        for (const Number& value : {atAverage, atPrice}) {
            if (value && (!least || value.value() < least.value()))
                least = value;
        }
    }

    const int last = sheet.addRows(2) + 1;
    grid.setText(0, last, "Indicative Avg. Value Rs. Cr. (Least of all value and 50% of the same)");
    grid.merge(0, last, 2, last);
    grid.setBold(0, last);
    sheet.write(3, last, least.value() / 2);
}

void addChart(SectionSheet& sheet)
{
    constexpr int height = 10; // rows
    const int caption = sheet.addRows(1 + height);
    sheet.grid.setText(0, caption, "One Year graph (Comparasion with sensex) ");
    sheet.grid.setBold(0, caption);
    const QRect cells(0, caption + 1, 3, height);
    sheet.grid.merge(cells);
    sheet.charts << PlacedChart{
        cells, graphMasterChart(sheet.company.database(), YearBesideSensex, sheet.company.company())};
}

} // namespace

void addSharePrice(SectionSheet& sheet, const Number& shares)
{
    Number average;
    sheet.addPart("Share Price & Related Details", [&] {
        average = averagePrice(sheet.company);
        addPrices(sheet, shares, average);
    });
    sheet.addPart("Average Volume", [&] { addVolumes(sheet, average); });
    sheet.addPart("One Year graph", [&] { addChart(sheet); });
}
