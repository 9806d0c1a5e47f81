#include "screener/queries/predefined_query.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "reports/list/list_grid.h"
#include "reports/list/list_screen.h"
#include "reports/screen_request.h"

namespace {

const QStringList Conditions = {"LATEST EQUITY",       "TTM EPS",
                                "LATEST BOOK VALUE",   "TTM P/E",
                                "PRICE TO BOOK VALUE", "LATEST DIVIDEND YIELD"};

QStringList conditionsOf(const QString& source, const QString& offered)
{
    if (!source.startsWith("PDT_PRICE_"))
        return {};
    const QSet<QString> columns = g_Connection->columnsOf(source);
    QStringList conditions;
    for (const QString& name : offered.split(',')) {
        const QString column = name.trimmed().toUpper();
        if (Conditions.contains(column) && columns.contains(column))
            conditions << column;
    }
    return conditions;
}

QString patternOf(FieldCategory type)
{
    switch (type) {
    case ftFloat:
    case ftCurrency:
        return "0.00";
    case ftDate:
    case ftDateTime:
    case ftTimeStamp:
        return "dd/MM/yyyy";
    default:
        return {};
    }
}

} // namespace

QList<PredefinedQuery> predefinedQueries(const QString& queryClass)
{
    TRecordSet rows = g_Connection->select(
        "SELECT QRYNAME, \"DESC\", PROCNAME, OPDISPLAY FROM PREDEFCLASS C JOIN PREDEFQUERIES Q ON C.CLASS = "
        "Q.CLASS WHERE C.ACTIVE = 'T' AND Q.ACTIVE = 'T' AND C.CLASS = ? ORDER BY Q.\"ORDER\"",
        {queryClass});
    QList<PredefinedQuery> queries;
    for (; !rows.Eof(); rows.MoveNext()) {
        const QString source = rows.FieldAsString(2).trimmed().toUpper();
        queries << PredefinedQuery{rows.FieldAsString(0).trimmed(), rows.FieldAsString(1).trimmed(), source,
                                   conditionsOf(source, rows.FieldAsString(3))};
    }
    return queries;
}

QString whyNotShown(const PredefinedQuery& query)
{
    const bool isThere =
        !g_Connection->columnsOf(query.source).isEmpty() ||
        !g_Connection
             ->selectValue("SELECT RDB$PROCEDURE_ID FROM RDB$PROCEDURES WHERE RDB$PROCEDURE_NAME = ?",
                           {query.source})
             .isNull();
    return isThere ? QString() : "The database has no " + query.source + ", which this query shows.";
}

GridDocument resultOf(const PredefinedQuery& query, const std::optional<QueryCondition>& condition)
{
    QString sql = "SELECT * FROM " + sqlName(query.source);
    SqlValues values;
    if (condition) {
        sql += " WHERE " + sqlName(condition->column) + " " + condition->comparison + " ?";
        values.add(condition->number);
    }
    const TRecordSet rows = g_Connection->select(sql, values);
    ListScreen list;
    for (int field = 0; field < rows.FieldCount(); ++field)
        list.fields << ListField{.heading = rows.FieldName(field),
                                 .column = rows.FieldName(field),
                                 .pattern = patternOf(rows.FieldType(field))};
    return listGrid(list, {}, rows);
}
