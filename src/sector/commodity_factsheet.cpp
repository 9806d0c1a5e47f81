#include "core/colours/colour_scheme.h"
#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/grid/grid_fit.h"
#include "platform/grid/prof_grid.h"
#include "platform/text/date_format.h"
#include "platform/text/title_case.h"
#include "reports/blocks/report_part.h"
#include "reports/desk.h"
#include "reports/open_grid.h"
#include "reports/screen_registry.h"
#include "reports/tools/column_widths.h"
#include "reports/tools/filled_columns.h"
#include "sector/frm_sector.h"
#include "sector/sector_links.h"

// All that is known about a commodity: its latest figures, the sectors that make or use it, and the
// companies.

namespace {

// The columns of all sections.
enum Column { Name, Unit, Currency, Latest, Figure, Changes, Columns = Changes + 4 };

struct Section
{
    QString title;
    QString module; // of the view that a series leads to
    QString kind;   // of figure, as the headings call it
    QString unit;   // heading of its column
    QString sql;
    bool hasCurrency = false; // beside the unit
};

// The series of a commodity with these columns of a table of latest figures: date, figure and four changes.
QString series(const QString& table, const QString& columns, const QString& unit = "U.UNIT",
               const QString& joins = {}, const QString& order = {})
{
    return "SELECT U.UNIQUECOMMCODE, U.COMMODITYNAME, " + unit + ", U.CURRNAME, " + columns +
           " FROM COMMMASTLINKS L JOIN UNIQCOMMMAST U ON U.UNIQUECOMMCODE = L.UNIQUECOMMCODE JOIN " + table +
           " V ON V.UNIQUECOMMCODE = U.UNIQUECOMMCODE " + joins +
           " WHERE L.COMMODITYCODE = ? ORDER BY U.COMMODITYNAME" + order + ", 5 DESC";
}

const QList<Section>& sections()
{
    static const QString values = "V.LMVAL, V.PMVALVAR, V.\"3MVALVAR\", V.\"6MVALVAR\", V.\"1YVALVAR\"";
    static const QList<Section> all{
        {"Price", "PRICE", "Price", "Unit",
         series("CDTYVAR", "V.CDDATE, V.CDDATA, V.PMDATAVAR, V.PQDATAVAR, V.PHDATAVAR, V.PYDATAVAR"), true},
        {"Price Index", "PRICE INDEX", "Price Index", "Type",
         series("WPIVAR", "V.CDDATE, V.CDWPI, V.PMWPIVAR, V.PQWPIVAR, V.PHWPIVAR, V.PYWPIVAR", "W.\"TYPE\"",
                "JOIN WPIMASTER W ON W.UNIQUECOMMCODE = U.UNIQUECOMMCODE")},
        {"Production", "PRODUCTION", "Production", "Unit",
         series("CSOPRODVAR", "V.CMDATE, V.CMDATA, V.PMVAR, V.PQVAR, V.PHVAR, V.PYVAR")},
        {"Exports", "EXPORTS", "Export", "Unit",
         series("FTCOMEXPVAR", "V.LMDATE, " + values, "U.CURRNAME", {}, " DESC")},
        {"Imports", "IMPORTS", "Import", "Unit",
         series("FTCOMIMPVAR", "V.\"DATE\", " + values, "U.CURRNAME", {}, " DESC")}};
    return all;
}

const char* const Sectors = R"(
SELECT S.SECTORCODE, S.SECTORNAME, V.TMCAP, NULL TPRICE, V.WVAR, V.MVAR, V.QVAR, V.YVAR,
    (SELECT FIRST 1 'AU' FROM ANNUPDSECTORLINKS U JOIN ANNUALUPDATE A ON A.ANNUALUPDATECODE = U.ANNUALUPDATECODE
     WHERE U.SECTORCODE = S.SECTORCODE) UPDATED
FROM (SELECT DISTINCT SECTORCODE FROM COMMSECTORLINKS WHERE COMMODITYCODE = ?) L
JOIN SECTORMASTER S ON S.SECTORCODE = L.SECTORCODE JOIN SECTORMCAP V ON V.SECTORCODE = S.SECTORCODE
ORDER BY V.TMCAP DESC)";

const char* const Companies = R"(
SELECT M.CO_CODE, M.CO_NAME, V.TMCAP, V.TPRICE, V.WMCVAR, V.MMCVAR, V.QMCVAR, V.YMCVAR
FROM (SELECT DISTINCT CO_CODE FROM $LINKS WHERE COMMODITYCODE = ?) L JOIN MASTER M ON M.CO_CODE = L.CO_CODE
LEFT JOIN BDLYMCAP V ON V.CO_CODE = M.CO_CODE ORDER BY M.CO_NAME)";
const QString Producers = "COMMPRODUCERS", Users = "COMMUSERS";

// What a click on a row opens, beside the views of sections.
const QString MarketCap = "MARKET CAP", Company = "COMPANY";
const QString Updated = "AU";

void writeFigures(GridDocument& grid, int row, const TRecordSet& record, int firstColumn, int firstField)
{
    for (int column = firstColumn; column < Columns; ++column, ++firstField) {
        if (record.FieldIsNull(firstField))
            grid.setText(column, row, "-");
        else
            grid.setNumber(column, row, record.FieldAsFloat(firstField), "0.00");
        grid.setAlign(column, row, Qt::AlignRight);
    }
}

// Rows keep the code of what they name as their key and, as their field, what a click on them opens. The
// others stay where they are when the rows between them are sorted.
class FactSheet
{
public:
    explicit FactSheet(const QString& commodity) : m_commodity(commodity), m_grid(Columns, 0)
    {
        for (const Section& section : sections())
            addReportPart(m_grid, section.title, [&] { addSection(section); });
        addReportPart(m_grid, "Market Capitalisation", [this] { addSectors(); });
        for (const auto& [title, links] : {std::pair("Producers", Producers), std::pair("Users", Users)})
            addReportPart(m_grid, title, [&] { addCompanies(title, links); });
    }
    const GridDocument& grid() const { return m_grid; }

private:
    int addRow(const RowData& data)
    {
        const int row = m_grid.rowCount();
        m_grid.setRowCount(row + 1);
        m_grid.setRowData(row, data);
        return row;
    }

    void writeLink(int row, const QString& name)
    {
        m_grid.setText(Name, row, name);
        m_grid.setHint(Name, row, linkHint(TitleCase(m_grid.rowData(row).field), name));
    }

    int addLine(const QString& text, const CellFormat& format, RowData data = {})
    {
        data.isSummary = data.field.isEmpty();
        const int row = addRow(data);
        m_grid.setText(Name, row, text);
        m_grid.merge(Name, row, Columns - 1, row);
        m_grid.setFormat(Name, row, format);
        return row;
    }

    int addTitle(const QString& title, const RowData& data = {})
    {
        if (m_grid.rowCount() > 0)
            addLine({}, {});
        return addLine(title, {.bold = true}, data);
    }

    void addNoData() { addLine("No Data Found", {.bold = true, .align = Qt::AlignHCenter}); }

    void addHeadings(const QStringList& headings)
    {
        const int row = addRow({.isSummary = true});
        m_grid.setRowTexts(row, headings);
        if (headings.at(Currency).isEmpty())
            m_grid.merge(Unit, row, Currency, row);
        m_grid.setFormat(
            QRect(0, row, Columns, 1),
            {.bold = true, .background = userColours().colour("FIXED_COL"), .align = Qt::AlignCenter});
    }

    void addSection(const Section& section)
    {
        addTitle(section.title);
        TRecordSet series = g_Connection->select(section.sql, {m_commodity});
        if (series.Eof())
            return addNoData();
        addHeadings({"Commodity Name", section.unit, section.hasCurrency ? "Currency" : "",
                     "Latest\n" + section.kind + "\nDate", "Latest\n" + section.kind, "1 Month\nVar(%)",
                     "3 Month\nVar(%)", "6 Month\nVar(%)", "1 Year\nVar(%)"});
        for (; !series.Eof(); series.MoveNext()) {
            const int row = addRow({.key = series.FieldAsString(0).trimmed(), .field = section.module});
            writeLink(row, series.FieldAsString(1).trimmed());
            m_grid.setText(Unit, row, series.FieldAsString(2).trimmed());
            if (section.hasCurrency)
                m_grid.setText(Currency, row, series.FieldAsString(3).trimmed());
            else
                m_grid.merge(Unit, row, Currency, row);
            m_grid.setText(Latest, row, formatDate(series.FieldAsDate(4), u"MMM yyyy"));
            m_grid.setAlign(Latest, row, Qt::AlignHCenter);
            writeFigures(m_grid, row, series, Figure, 5);
        }
    }

    void addSectors()
    {
        addTitle("Market Capitalisation");
        TRecordSet sector = g_Connection->select(Sectors, {m_commodity});
        if (sector.Eof())
            return addNoData();
        addHeadings({"Linked Sector Aggregate",
                     {},
                     {},
                     "Latest\nMCap\nRs.Cr",
                     "Latest\nPrice\nRs.",
                     "Week To\nDate\nVar(%)",
                     "Month To\nDate\nVar(%)",
                     "Quarter To\nDate\nVar(%)",
                     "Year To\nDate\nVar(%)"});
        for (; !sector.Eof(); sector.MoveNext()) {
            const int row = addRow({.key = sector.FieldAsString(0).trimmed(), .field = MarketCap});
            writeLink(row, sector.FieldAsString(1).trimmed());
            writeFigures(m_grid, row, sector, Latest, 2);
            m_grid.setText(Figure, row, {}); // a sector has no price
            m_grid.setText(Unit, row, sector.FieldAsString(8).trimmed());
            if (m_grid.text(Unit, row) == Updated)
                m_grid.setHint(Unit, row, linkHint("Annual Update", m_grid.text(Name, row)));
            m_grid.merge(Unit, row, Currency, row);
            m_grid.setFormat(Unit, row, {.bold = true, .colour = Qt::blue, .align = Qt::AlignHCenter});
        }
    }

    // They are many, so they stay folded until somebody wants them.
    void addCompanies(const QString& title, const QString& links)
    {
        const QString count = "SELECT COUNT(*) FROM " + links + " WHERE COMMODITYCODE = ?";
        const bool areThere = g_Connection->selectValue(count, {m_commodity}).toDouble() > 0;
        const int row = addTitle(title, {.field = areThere ? links : QString()});
        if (areThere)
            m_grid.setMark(Name, row, CellMark::Plus);
        else
            addNoData();
    }

    const QString m_commodity;
    GridDocument m_grid;
};

void openCompanies(TProfGrid& sheet, int row, const QString& commodity)
{
    GridDocument& grid = sheet.document();
    const QString sql = QString(Companies).replace("$LINKS", grid.rowData(row).field);
    TRecordSet company = g_Connection->select(sql, {commodity});
    GridDocument companies(Columns, company.RecordCount());
    for (int i = 0; !company.Eof(); company.MoveNext(), ++i) {
        companies.setRowData(
            i, {.key = company.FieldAsString(0), .field = Company, .level = grid.rowLevel(row) + 1});
        companies.setText(Name, i, "     " + company.FieldAsString(1).trimmed());
        writeFigures(companies, i, company, Latest, 2);
    }
    arrangeColumns(companies, grid);
    const GridDocument::Batch batch(grid);
    const FittedColumns widths(grid, sheet.scheme().font);
    const int first = grid.openRow(row, companies.rowCount());
    for (int i = 0; i < companies.rowCount(); ++i)
        grid.copyRow(companies, i, first + i);
}

// Sectors and series have codes too, which are no companies'.
GridDocument companiesAlone(GridDocument grid)
{
    for (int row = 0; row < grid.rowCount(); ++row) {
        if (grid.rowData(row).field != Company)
            grid.setRowData(row, {});
    }
    return grid;
}

bool isLink(const GridDocument& grid, int column, int row)
{
    const QString opens = grid.rowData(row).field;
    return (column == Name && !opens.isEmpty() && opens != Producers && opens != Users) ||
           (columnAtFill(grid, column) == Unit && opens == MarketCap && grid.text(column, row) == Updated);
}

ScreenResult follow(TISectorForm& window, int column, int row)
{
    GridDocument& grid = window.document();
    const ScreenRequest& sheet = window.request();
    if (grid.mark(column, row) == CellMark::Plus)
        openCompanies(*window.Grd, row, sheet.code);
    else if (grid.mark(column, row) == CellMark::Minus)
        grid.closeRow(row);
    if (!isLink(grid, column, row))
        return ScreenResult::nothing();
    const RowData data = grid.rowData(row);
    const QString name = grid.text(Name, row).trimmed();
    if (data.field == Company)
        return openCompanyOf(window.desk(), {Company, data.key, name}, companiesAlone(grid));
    const Selection sector{"SECTOR", data.key, name};
    if (data.field == MarketCap)
        return column == Name ? openMarketValues(window.desk(), sector)
                              : openReports(window.desk(), sector, "ANNUAL UPDATE");
    return openSeries(window.desk(), {"COMMODITY", sheet.code, sheet.coName}, data.field,
                      {{"UNIQUECOMMCODE", data.key}}, name);
}

ScreenResult ShowCommodityView(const ScreenRequest& request, Desk& desk)
{
    auto* window = openGrid<TISectorForm>(request, desk, FactSheet(request.code).grid());
    fitRows(window->document(), 0, window->document().rowCount() - 1, window->Grd->scheme().font);
    window->setOpener([window](int column, int row) { return follow(*window, column, row); },
                      [window](int column, int row) { return isLink(window->document(), column, row); });
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowCommodityView", ShowCommodityView);
});

} // namespace
