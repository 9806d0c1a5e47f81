#include "core/database/connection.h"
#include "core/prices/prices.h"
#include "core/session/session.h"
#include "platform/system/log.h"
#include "platform/text/date_format.h"
#include "platform/text/today.h"
#include "reports/list/list_grid.h"
#include "reports/open_grid.h"
#include "reports/screen_registry.h"

namespace {

const char* const Layout = R"(
    SELECT DISPLAYNAME, ROWCOLNO, COALESCE(NULLIF(TRIM(DISPLNKFLD), ''), FIELDNAME) AS SOURCE, FIELDNAME,
           UPPER(TRIM(FIELDTYPE)) AS KIND, CURROPT, DISPLAY_DETAILED, UPPER(TRIM(DISPTYPE)) AS TWIN,
           LOWER(COALESCE(FIELDFROM, '')) AS FIELDFROM
    FROM GENDISPFMT WHERE FIELDNAME IS NOT NULL AND ROWCOLNO > 0
        AND MAINMODULE = ? AND MODULE = ? AND SUBMODULE = ?
    ORDER BY ROWCOLNO, DISPTYPE)";

constexpr int Caption = 0, Bse = 1, Nse = 2; // columns
constexpr int FirstOfExchanges = 10;         // row; those above it have one value for both
constexpr int RowsWithoutNumbers = 6;        // at the end

TRecordSet latest(const QString& table, const ScreenRequest& request)
{
    return readList("SELECT FIRST 1 * FROM " + table + " WHERE CO_CODE = :CODE ORDER BY YRC DESC", request);
}

TRecordSet lastTraded(Exchange exchange, const ScreenRequest& request)
{
    return readList("SELECT FIRST 1 * FROM " + priceTable(exchange) +
                        " WHERE CO_CODE = :CODE AND \"CLOSE\" > 0 ORDER BY \"DATE\" DESC",
                    request);
}

// What is known of a company, from several tables. The first one that has a column gives its value.
class Figures
{
public:
    explicit Figures(const QList<TRecordSet>& tables) : m_tables(tables) {}

    bool isEmpty() const
    {
        return std::all_of(m_tables.begin(), m_tables.end(),
                           [](const TRecordSet& table) { return table.RecordCount() == 0; });
    }
    Value at(const QString& column) const
    {
        for (const TRecordSet& table : m_tables) {
            if (table.HasField(column))
                return table.FieldByNameAsVariant(column);
        }
        throw DatabaseError(DatabaseError::Kind::Usage, "There is no column " + column);
    }

private:
    QList<TRecordSet> m_tables;
};

struct Company
{
    Figures own;
    Figures group; // consolidated
    bool isOnBse;

    // A column, or the ratio of two: "LATESTEQC.NSEMCAP/AG.NP". 0: there is none.
    double number(const QString& source, const QString& fieldFrom) const
    {
        if (!source.contains('/')) {
            const double value = own.at(source).toDouble();
            return value != 0 && fieldFrom.contains("cons") ? group.at(source).toDouble() : value;
        }
        const auto column = [](const QString& name) { return name.section('.', 1).trimmed(); };
        const QString text = source.toLower();
        const bool isOfGroup = text.contains("cons"); // what is divided by
        const bool isPart =
            !isOfGroup && (text.contains("cag") || (text.contains("nsemcap") && text.contains("divr")));
        const double above = (isPart ? group : own).at(column(source.section('/', 0, 0))).toDouble();
        const double below = (isOfGroup ? group : own).at(column(source.section('/', 1))).toDouble();
        return below == 0 ? 0 : above / below * (isPart ? 100 : 1);
    }
};

Company readCompany(const ScreenRequest& request)
{
    const TRecordSet bse = lastTraded(Exchange::Bse, request);
    const TRecordSet nse = lastTraded(Exchange::Nse, request);
    return {.own = Figures(
                {latest("LATESTEQC", request), nse.RecordCount() > 0 ? nse : bse, latest("AG", request)}),
            .group = Figures({latest("CONSLATESTEQC", request), latest("CAG", request)}),
            .isOnBse = bse.RecordCount() > 0};
}

void writeValue(GridDocument& grid, int row, const TRecordSet& layout, const Company& company)
{
    const QString kind = layout.FieldByNameAsString("KIND");
    const QString source = suppliedSql(layout.FieldByNameAsString("SOURCE")).remove('"');
    const bool isTwin = layout.FieldByNameAsString("TWIN") == "NB";
    const int column = !isTwin && (company.isOnBse || kind == "C") ? Bse : Nse;
    if (kind == "C") {
        grid.setText(column, row, company.own.at(source).toString().trimmed());
    } else if (kind == "D") {
        if (const QDate date = company.own.at(source).toDate(); date.isValid())
            grid.setText(column, row, formatDate(date, u"dd/MM/yyyy"));
    } else if (kind == "N") {
        const double value = company.number(source, layout.FieldByNameAsString("FIELDFROM"));
        if (value != 0 && row < grid.rowCount() - RowsWithoutNumbers)
            grid.setNumber(column, row, value);
    }
}

// The names of the exchanges, over the figures that differ between them.
void writeExchanges(GridDocument& grid, int row)
{
    grid.setRowTexts(row, {"BSE", "NSE"}, Bse);
    grid.setFormat(QRect(Bse, row, 2, 1), {.bold = true, .align = Qt::AlignHCenter});
    grid.merge(Caption, row - 1, Nse, row - 1);
    for (const int heading : {row - 1, row})
        grid.setRowData(heading, {.isSummary = true});
}

GridDocument equityGrid(TRecordSet layout, const Company& company)
{
    layout.MoveLast();
    GridDocument grid(3, layout.FieldByNameAsInteger("ROWCOLNO") + 1);
    grid.setFixedRows(1);
    grid.setFixedCols(1);
    for (const int column : {Bse, Nse})
        grid.setColumnFormat(column, {.align = Qt::AlignRight});
    const QDate priced = company.own.at("PRICEDATE").toDate();
    grid.setText(Caption, 0,
                 priced.isValid() ? "Latest Data As On " + formatDate(priced, u"dd/MM/yyyy") : "Latest Data");
    grid.merge(Caption, 0, Nse, 0);
    grid.setFormat(Caption, 0, {.bold = true, .align = Qt::AlignHCenter});

    const QDate day = priced.isValid() ? priced : today();
    for (layout.MoveFirst(); !layout.Eof(); layout.MoveNext()) {
        const int row = layout.FieldByNameAsInteger("ROWCOLNO");
        if (layout.FieldByNameAsString("TWIN") != "NB") {
            QString caption = layout.FieldByNameAsString("DISPLAYNAME");
            if (caption.contains("(BSE)") || caption.contains("(NSE)"))
                caption = caption.section('(', 0, 0);
            grid.setText(Caption, row, caption.trimmed());
            grid.setRowData(row, {.currOpt = layout.FieldByNameAsString("CURROPT").trimmed(),
                                  .period = day.year() * 100 + day.month()});
        }
        writeValue(grid, row, layout, company);
        if (row < FirstOfExchanges)
            grid.merge(Bse, row, Nse, row);
        if (suppliedSql(layout.FieldByNameAsString("FIELDNAME")).toUpper() == "ST_EXCHNG")
            writeExchanges(grid, row);
        if (layout.FieldByNameAsString("DISPLAY_DETAILED") == "F")
            grid.setRowHeight(row, 0);
    }
    return grid;
}

// Capital, price and value of a share today, on both exchanges. Which rows it has is up to the layout.
ScreenResult ShowLatestEquity(const ScreenRequest& request, Desk& desk)
{
    const TRecordSet layout = g_Connection->select(
        Layout, {request.module.toUpper(), request.hParent.toUpper(), request.hChild.toUpper()});
    const Company company = readCompany(request);
    if (layout.RecordCount() == 0 || company.own.isEmpty())
        return ScreenResult::noData();
    GridDocument grid;
    try {
        grid = equityGrid(layout, company);
    } catch (const DatabaseError& error) {
        qCWarning(sqlLog).noquote() << "The layout of" << request.hChild << "is wrong:" << error.message();
        return ScreenResult::noData();
    }
    return ScreenResult::window(openGrid(request, desk, grid));
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowLatestEquity", ShowLatestEquity);
});

} // namespace
