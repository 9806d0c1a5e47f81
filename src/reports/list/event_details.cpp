#include "reports/list/event_details.h"

#include "core/database/connection.h"
#include "core/database/select_statement.h"
#include "core/session/session.h"
#include "reports/list/list_grid.h"
#include "reports/screen_request.h"

ListScreen eventList(int mark, const CompanyCodes& group, const EventTables& tables)
{
    SelectStatement sql(*g_Connection);
    sql.from(tables.events, "E");
    sql.join("MASTER", "C", "C.CO_CODE = E.CO_CODE");
    if (group.isEmpty())
        sql.where("E.CO_CODE = :CODE");
    else // before the outer joins, so that the companies lead to their events
        sql.joinSelect(group.table(), "G", "G.CO_CODE = E.CO_CODE");
    ListScreen list{
        .values = group.values, .fields = {{"Company Name", sql.add("C.CO_NAME")}}, .missing = "-"};

    TRecordSet layout = g_Connection->select(
        "SELECT DISPLAYNAME, FIELDNAME, TRIM(FIELDTYPE), LNKTABLE, LNKFLD, DISPLNKFLD FROM " +
            sqlName(tables.layout) + " WHERE MARKCODE = ? ORDER BY ROWNO",
        {mark});
    for (; !layout.Eof(); layout.MoveNext()) {
        const auto name = [&layout](int column) { return suppliedSql(layout.FieldAsString(column)); };
        QString column = "E." + name(1);
        if (const QString table = name(3); !table.isEmpty()) {
            const QString alias = "L" + QString::number(layout.RowNo);
            sql.join(table, alias, alias + "." + sqlName(name(4)) + " = " + column, true);
            column = alias + "." + name(5);
        }
        const bool isDate = layout.FieldAsString(2) == "D";
        list.fields << ListField{layout.FieldAsString(0), sql.addFromData(column),
                                 isDate ? "dd/MM/yyyy" : ""};
    }
    sql.where("E.MARK = " + QString::number(mark));
    sql.where("E.SRDT BETWEEN :FROM AND :TO");
    sql.where("CAST(:EXCHANGE AS INTEGER) IN (0, E.S_CODE)");
    list.order = {sql.add("E.SRDT") + " DESC", list.fields.first().column};
    list.sql = sql.sql();
    return list;
}

int exchangeCode(Exchange exchange)
{
    return exchange == Exchange::Bse ? 1 : 23;
}

GridDocument eventDetails(const EventsAsked& asked)
{
    ScreenRequest request;
    request.code = QString::number(asked.company);
    request.options = {{"from", asked.dates.first},
                       {"to", asked.dates.last},
                       {"exchange", asked.exchange ? exchangeCode(*asked.exchange) : 0}};
    const ListScreen list = eventList(asked.mark);
    GridDocument grid = listGrid(list, request, readList(list, request));
    for (int row = grid.fixedRows(); row < grid.rowCount(); ++row) {
        for (int column = 0; column < grid.colCount(); ++column) {
            if (grid.isEmpty(column, row))
                grid.setText(column, row, "-");
        }
    }
    return grid;
}
