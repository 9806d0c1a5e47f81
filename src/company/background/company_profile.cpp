#include "company/background/frm_background_old.h"
#include "core/colours/colour_scheme.h"
#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/grid/prof_grid.h"
#include "platform/system/desktop.h"
#include "platform/text/date_format.h"
#include "reports/desk.h"
#include "reports/industry_house.h"
#include "reports/navigation/company_group.h"
#include "reports/screen_registry.h"
#include "reports/tools/filled_columns.h"

namespace {

const char* const ProfileSql = R"(
    SELECT M.HSE_L_NAME, M.SECT_NAME, M.OIND_CODE, M.SC_CODE, M.SC_GROUP, M.SYMBOL, M.ISIN, M.RTERS_BSE,
           M.BLOOM_BSE, N.AGM_DATE, TRIM(I.OLDLNAME) AS INDUSTRYNAME, P.LNAME AS PARENTNAME,
           H.ADD1, H.ADD2, H.ADD3, H.CITY, H.PIN,
           (SELECT FIRST 1 E.EMPCOUNT FROM EMPLOYEE E WHERE E.CO_CODE = M.CO_CODE ORDER BY E.YRC DESC) AS EMPLOYEES,
           C.*
    FROM MASTER M
    JOIN COMPDATA C ON C.CO_CODE = M.CO_CODE
    JOIN NEWCOMPDATA N ON N.CO_CODE = M.CO_CODE
    LEFT JOIN INDUSTRY I ON I.OLD_CODE = M.OIND_CODE
    LEFT JOIN MASTER P ON P.CO_CODE = N.PARENT_CODE
    LEFT JOIN COMAD H ON H.CO_CODE = M.CO_CODE AND H.TYPE = 'HOF' AND H.SERIALNO = 1
    WHERE M.CO_CODE = ?)";
const char* const ActivitiesSql = "SELECT NAME, NIC_CODE FROM DBDCNIC WHERE CO_CODE = ?";
const char* const ListingsSql = "SELECT S.STK_NAME FROM LISTINGS L JOIN STEXMAS S ON S.STK_CODE = L.ST_CODE "
                                "WHERE L.CO_CODE = ? ORDER BY S.STK_CODE";
const char* const RegistrarsSql = "SELECT R.* FROM REGISTRAR A JOIN REGMAS R ON R.RCODE = A.RCODE "
                                  "WHERE A.CO_CODE = ? ORDER BY R.REG_NAME";

// What a row leads to on a click.
const QString Address = "ADDRESS";
const QString House = "HOUSE";
const QString Industry = "INDUSTRY";

const QColor LinkColour(0x1b6fb3);
constexpr int LinesOfOffice = 7; // so that what stands below both offices begins side by side

int addHeading(GridDocument& grid, const QString& text)
{
    const int row = grid.appendRow({text});
    grid.merge(0, row, grid.colCount() - 1, row);
    grid.setFormat(
        0, row, {.bold = true, .background = userColours().colour("FIXED_COL"), .align = Qt::AlignHCenter});
    return row;
}

QString valueText(const QString& text)
{
    return ": " + (text.isEmpty() ? QStringLiteral("-") : text);
}

class Profile
{
public:
    explicit Profile(const TRecordSet& company) : m_company(company) {}

    GridDocument office() const;
    GridDocument shares(TRecordSet activities) const;

private:
    QString text(const char* column) const { return m_company.FieldByNameAsString(column).trimmed(); }

    const TRecordSet& m_company;
};

QString joined(QStringList parts, const QString& separator)
{
    parts.removeAll(QString());
    return parts.join(separator);
}

QString numbered(const QString& what, const QString& number)
{
    return number.isEmpty() ? QString() : what + number;
}

GridDocument Profile::office() const
{
    GridDocument grid(2, 0);
    addHeading(grid, "Registered Address");
    const auto addLine = [&grid](const QString& text, const QString& leadsTo = {}) {
        if (text.isEmpty())
            return;
        const int row = grid.appendRow({text});
        grid.merge(0, row, 1, row);
        grid.setAlign(0, row, Qt::AlignHCenter);
        grid.setRowData(row, {.key = leadsTo});
        if (!leadsTo.isEmpty())
            grid.setColour(0, row, LinkColour);
    };
    addLine(text("REGADD1"));
    addLine(text("REGADD2"));
    addLine(joined({text("REGDIST"), text("REGPIN"), text("REGSTATE")}, " - "));
    addLine(numbered("Tel. ", text("TEL1")));
    addLine(numbered("Fax. ", text("FAX1")));
    addLine(text("EMAIL"), Address);
    addLine(text("INTERNET"), Address);
    while (grid.rowCount() <= LinesOfOffice)
        addLine(" ");

    addHeading(grid, "Profile");
    const auto add = [&grid](const QString& caption, const QString& value, const QString& leadsTo = {}) {
        const int row = grid.appendRow({caption, ": " + value});
        grid.setBold(0, row);
        grid.setRowData(row, {.key = leadsTo});
        if (!leadsTo.isEmpty())
            grid.setColour(1, row, LinkColour);
    };
    const int month = text("YRC_MTH").toInt();
    add("Group", text("HSE_L_NAME"), text("HSE_CODE") == "IDX" ? QString() : House);
    add("Sector", text("SECT_NAME"));
    add("Industry", text("INDUSTRYNAME"), text("OIND_CODE") == "00000411" ? QString() : Industry);
    add("Chairman", text("CHAIRMAN"));
    add("Auditors", text("AUDITOR"));
    add("Secretary", text("CO_SEC"));
    add("Inc. Year", text("INC_DT"));
    add("Inc. Date", text("INCORP_DT"));
    add("AGM Date", formatDate(m_company.FieldByNameAsDate("AGM_DATE"), u"dd/MM/yyyy"));
    add("Financial Year", formatDate(QDate(2000, month, 1), u"MMM"));
    add("Book Closure", text("BC_DT"));
    return grid;
}

GridDocument Profile::shares(TRecordSet activities) const
{
    GridDocument grid(2, 0);
    addHeading(grid, "Head Office");
    for (const char* column : {"ADD1", "ADD2", "ADD3", "CITY", "PIN"})
        grid.appendRow({{}, text(column)});
    while (grid.rowCount() <= LinesOfOffice)
        grid.appendRow();

    addHeading(grid, "Stock Data");
    const auto add = [&grid](const QString& caption, const QString& value) {
        grid.setBold(0, grid.appendRow({caption, valueText(value)}));
    };
    add("BSE Code", text("SC_CODE"));
    add("BSE Group", text("SC_GROUP"));
    add("NSE Symbol", text("SYMBOL"));
    add("ISIN Demat", text("ISIN"));
    add("Reuters", text("RTERS_BSE"));
    add("Bloomberg", text("BLOOM_BSE"));
    add("Par Value(Rs)", text("FV"));
    if (!m_company.FieldByNameIsNull("EMPLOYEES"))
        add("Tot. Employees", text("EMPLOYEES"));
    if (!activities.Eof()) {
        add("NIC Activity", activities.FieldAsString(0));
        add("NIC Code", activities.FieldAsString(1));
    }
    return grid;
}

GridDocument listingGrid(TRecordSet exchanges)
{
    constexpr int inARow = 7;
    GridDocument grid(inARow, 0);
    grid.setGridFormat({.wrap = true});
    addHeading(grid, "Listing");
    if (exchanges.Eof()) {
        const int row = grid.appendRow({" - "});
        grid.merge(0, row, inARow - 1, row);
        grid.setAlign(0, row, Qt::AlignHCenter);
    }
    for (int count = 0; !exchanges.Eof(); exchanges.MoveNext(), ++count)
        grid.setText(count % inARow, count % inARow == 0 ? grid.appendRow() : grid.rowCount() - 1,
                     exchanges.FieldAsString(0));
    return grid;
}

GridDocument registrarGrid(TRecordSet registrars)
{
    const int count = registrars.RecordCount();
    GridDocument grid(count, 3);
    grid.setText(0, 0, "Registrar & Transfer Agents");
    grid.merge(0, 0, std::min(count, 3) - 1, 0);
    grid.setBold(0, 0);
    grid.setRowFormat(1, {.bold = true, .background = userColours().colour("FIXED_COL")});
    for (int column = 0; !registrars.Eof(); registrars.MoveNext(), ++column) {
        const auto text = [&registrars](const char* name) {
            return registrars.FieldByNameAsString(name).trimmed();
        };
        grid.setText(column, 1, text("REG_NAME"));
        grid.setText(
            column, 2,
            joined({joined({text("REG_ADD1"), text("REG_ADD2"), text("REG_ADD3"), text("REG_ADD4")}, ", "),
                    joined({numbered("Tel. ", text("REG_TEL")), numbered("Fax. ", text("REG_FAX"))}, ", ")},
                   "\n"));
        grid.setColumnFormat(column, {.align = Qt::AlignHCenter, .wrap = true});
    }
    return grid;
}

void followLinks(TfrmBackgroundOld& window, const QString& company)
{
    const auto isLink = [grid = window.GrdBackData](int column, int row) {
        const GridDocument& shown = grid->document();
        const QString key = shown.rowData(row).key;
        return key == Address || (columnAtFill(shown, column) == 1 && !key.isEmpty());
    };
    const auto open = [&window, company, isLink](int column, int row) {
        if (!isLink(column, row))
            return ScreenResult::nothing();
        const GridDocument& shown = window.GrdBackData->document();
        const QString key = shown.rowData(row).key;
        if (key == Address)
            return ScreenResult::message(openAddress(shown.text(column, row)));
        window.desk().chooseCompany(groupOfCompany(key, company));
        return ScreenResult::nothing();
    };
    window.setOpener(window.GrdBackData, open, isLink);
}

ScreenResult ShowCompanyProfile(const ScreenRequest& request, Desk& desk)
{
    const SqlValues company{request.code};
    const TRecordSet data = g_Connection->select(ProfileSql, company);
    if (data.Eof())
        return ScreenResult::noData();
    const Profile profile(data);
    auto* window = desk.windowFor<TfrmBackgroundOld>(request);
    if (const QString parent = data.FieldByNameAsString("PARENTNAME").trimmed(); !parent.isEmpty())
        window->setCaption(window->caption() + "\n Subsidairy of " + parent);
    getIndHouse(*window);
    window->fillPart(window->GrdBackData, profile.office());
    window->fillPart(window->grdStockData, profile.shares(g_Connection->select(ActivitiesSql, company)));
    window->fillPart(window->grdListings, listingGrid(g_Connection->select(ListingsSql, company)));
    const TRecordSet registrars = g_Connection->select(RegistrarsSql, company);
    window->grdRegistrar->setVisible(registrars.RecordCount() > 0);
    window->fillPart(window->grdRegistrar, registrarGrid(registrars));
    followLinks(*window, request.code);
    return ScreenResult::window(window);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowCompanyProfile", ShowCompanyProfile);
});

} // namespace
