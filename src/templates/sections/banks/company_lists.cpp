#include "core/database/connection.h"
#include "platform/grid/grid_document.h"
#include "platform/text/date_format.h"
#include "reports/blocks/board.h"
#include "reports/blocks/holders.h"
#include "reports/list/list_screen.h"
#include "templates/sections/banks/profile_blocks.h"

namespace {

const ListScreen Activities{
    .sql = "SELECT DISTINCT I.OLDLNAME, M.HSE_L_NAME, N.NAME FROM MASTER M "
           "JOIN DBDCNIC N ON N.CO_CODE = M.CO_CODE LEFT JOIN INDUSTRY I ON I.OLD_CODE = M.OIND_CODE "
           "WHERE M.CO_CODE = ?",
    .fields = {{"Industry Name", "OLDLNAME"}, {"Business Group ", "HSE_L_NAME"}, {"NIC Activities", "NAME"}}};

const ListScreen Management{.fields = {{"Name", "DIR_NAME"}, {"Designation", "DIR_DESG"}}};

} // namespace

void addHolders(SectionSheet& sheet)
{
    const TRecordSet holders = holderRecords(sheet.company.database(), sheet.company.company());
    if (holders.Eof())
        return;
    const QString day = formatDate(holders.FieldByNameAsDate("DATE"), u"dd/MM/yyyy");
    const ListScreen list{.fields = {{"SHAREHOLDING MORE THAN 1%" + day, "NAME"},
                                     {"No of Shares", "NOOFSHARES", "0"},
                                     {"% of Holding", "PERSTAKE", "0.00"}}};
    sheet.addRows(1);
    sheet.grid.setAlign(0, sheet.addList(list, holders), Qt::AlignLeft);
}

QString addActivities(SectionSheet& sheet)
{
    const TRecordSet records = sheet.company.database().select(Activities.sql, {sheet.company.company()});
    if (records.Eof())
        return {};
    sheet.addRows(1);
    sheet.addHeading("GENERAL INFORMATION");
    for (int row = sheet.addList(Activities, records); row < sheet.grid.rowCount(); ++row)
        sheet.grid.merge(2, row, TextColumns, row);
    return records.FieldAsString(0).trimmed();
}

void addManagement(SectionSheet& sheet)
{
    const TRecordSet board = boardRecords(sheet.company.database(), sheet.company.company());
    if (board.Eof())
        return;
    sheet.addRows(1);
    sheet.addHeading(" TOP MANAGEMENT");
    sheet.grid.setText(0, sheet.addRows(1), board.FieldByNameAsString("YEAR"));
    sheet.addList(Management, board);
}
