#include "core/database/record_set.h"
#include "platform/text/title_case.h"
#include "reports/screen_registry.h"
#include "sector/lists/sector_list.h"
#include "sector/sector_links.h"

// Every commodity with its series, their latest figures and how these have changed.

namespace {

const char* const Series =
    "SELECT M.COMMODITYCODE, M.COMMODITYNAME MAINNAME, U.UNIQUECOMMCODE, U.COMMODITYNAME, U.UNIT, "
    "U.CURRNAME$MORE, "
    "V.* FROM COMMODITYMASTER_KIV M JOIN COMMMASTLINKS L ON L.COMMODITYCODE = M.COMMODITYCODE "
    "JOIN UNIQCOMMMAST U ON U.UNIQUECOMMCODE = L.UNIQUECOMMCODE JOIN $FIGURES V ON V.UNIQUECOMMCODE = "
    "U.UNIQUECOMMCODE ";

QString seriesWith(const QString& figures, const QString& more = {}, const QString& joins = {})
{
    return QString(Series).replace("$FIGURES", figures).replace("$MORE", more) + joins +
           " ORDER BY M.COMMODITYNAME, U.COMMODITYNAME";
}

Selection commodityOf(const FieldReader& record)
{
    return subjectOf(record, "COMMODITY", "COMMODITYCODE", "MAINNAME");
}

// What every list begins with. A commodity leads to its fact sheet, a series to its months and years.
QList<ListField> names(const QString& module, const QList<ListField>& more)
{
    const auto openItsSeries = [module](GridWindow& window, const FieldReader& record) {
        QVariantMap codes{{"UNIQUECOMMCODE", record.FieldByNameAsString("UNIQUECOMMCODE").trimmed()}};
        if (module.endsWith("COUNTRYWISE"))
            codes.insert("COUNTRY", record.FieldByNameAsString("COUNTRY").trimmed());
        return openSeries(window.desk(), commodityOf(record), module, codes,
                          record.FieldByNameAsString("COMMODITYNAME").trimmed());
    };
    return QList<ListField>{commodityName("Main Commodity", "MAINNAME"),
                            {.heading = "Commodity Name",
                             .column = "COMMODITYNAME",
                             .open = openItsSeries,
                             .hint = linkHint(TitleCase(module))}} +
           more;
}

ListField date(const QString& heading, const QString& column, const QString& pattern = "MMM yyyy")
{
    return {.heading = heading, .column = column, .pattern = pattern, .align = Qt::AlignHCenter};
}

ListScreen list(const QString& sql, const QList<ListField>& fields)
{
    return {.sql = sql, .fields = fields, .fixedColumns = 2, .missing = "-"};
}

ScreenResult ShowAllCommoditiesPriceIndex(const ScreenRequest& request, Desk& desk)
{
    return showSectorList(
        list(seriesWith("WPIVAR", ", W.\"TYPE\"", "JOIN WPIMASTER W ON W.UNIQUECOMMCODE = U.UNIQUECOMMCODE"),
             names("PRICE INDEX", {{"Type", "TYPE"},
                                   date("Latest Price\nIndex Date", "CDDATE", "dd-MMM-yyyy"),
                                   figure("Latest\nPrice Index", "CDWPI"),
                                   figure("WTD\nVar(%)", "PWWPIVAR"),
                                   figure("MTD\nVar(%)", "PMWPIVAR"),
                                   figure("QTD\nVar(%)", "PQWPIVAR"),
                                   figure("YTD\nVar(%)", "PYWPIVAR")})),
        request, desk);
}

ScreenResult ShowAllCommoditiesProduction(const ScreenRequest& request, Desk& desk)
{
    return showSectorList(
        list(seriesWith("CSOPRODVAR"), names("PRODUCTION", {{"Unit", "UNIT"},
                                                            date("Latest\nProduction Date", "CMDATE"),
                                                            figure("Latest\nProduction", "CMDATA"),
                                                            figure("MTD\nVar(%)", "PMVAR"),
                                                            figure("QTD\nVar(%)", "PQVAR"),
                                                            figure("HTD\nVar(%)", "PHVAR"),
                                                            figure("YTD\nVar(%)", "PYVAR")})),
        request, desk);
}

ScreenResult ShowAllCommoditiesPrices(const ScreenRequest& request, Desk& desk)
{
    const bool isAbroad = request.options.value("kind") == "INTERNATIONAL";
    return showSectorList(
        list(seriesWith(isAbroad ? "INTCDTYVAR" : "CDTYVAR") + ", V.CDDATE DESC",
             names(isAbroad ? "INTERNATIONAL PRICE" : "PRICE", {{"Unit", "UNIT"},
                                                                date("Latest\nPrice Date", "CDDATE"),
                                                                figure("Latest\nPrice", "CDDATA"),
                                                                figure("MTD\nVar(%)", "PMDATAVAR"),
                                                                figure("QTD\nVar(%)", "PQDATAVAR"),
                                                                figure("HTD\nVar(%)", "PHDATAVAR"),
                                                                figure("YTD\nVar(%)", "PYDATAVAR")})),
        request, desk);
}

// Quantity and value of the latest month, and the changes of both.
QList<ListField> trade(const QString& dateColumn, const QString& latest)
{
    const std::tuple<const char*, const char*, const char*> pairs[] = {
        {"1 Month\nVar(%)", "PMQTYVAR", "PMVALVAR"},
        {"3 Month\nVar(%)", "3MQTYVAR", "3MVALVAR"},
        {"6 Month\nVar(%)", "6MQTYVAR", "6MVALVAR"},
        {"1 Year\nVar(%)", "1YQTYVAR", "1YVALVAR"}};
    QList<ListField> fields{{"Unit", "UNIT"},
                            {"Currency", "CURRNAME"},
                            date("Latest Date", dateColumn),
                            figure("Qty", "LMQTY", latest),
                            figure("Value", "LMVAL", latest)};
    for (const auto& [over, quantity, value] : pairs)
        fields << figure("Qty", quantity, over) << figure("Value", value, over);
    return fields;
}

ScreenResult ShowAllCommoditiesImports(const ScreenRequest& request, Desk& desk)
{
    return showSectorList(list(seriesWith("FTCOMIMPVAR"), names("IMPORTS", trade("DATE", "Latest Import"))),
                          request, desk);
}

ScreenResult ShowAllCommoditiesExports(const ScreenRequest& request, Desk& desk)
{
    return showSectorList(list(seriesWith("FTCOMEXPVAR"), names("EXPORTS", trade("LMDATE", "Latest Export"))),
                          request, desk);
}

ScreenResult ShowAllCommoditiesCountrywise(const ScreenRequest& request, Desk& desk)
{
    const QString sql = seriesWith("FTCOMCTREXPVAR", ", C.NAME COUNTRYNAME",
                                   "JOIN COUNTRYMASTER C ON C.CODE = V.COUNTRY "
                                   "WHERE (V.LMVAL <> 0 OR V.LMQTY <> 0)") +
                        ", C.NAME";
    return showSectorList(
        list(sql, names("EXPORTS COUNTRYWISE", QList<ListField>{{"Country Name", "COUNTRYNAME"}} +
                                                   trade("LMDATE", "Latest Export"))),
        request, desk);
}

const ScreenFile screens([](ScreenRegistry& registry) {
    registry.add("ShowAllCommoditiesPriceIndex", ShowAllCommoditiesPriceIndex);
    registry.add("ShowAllCommoditiesProduction", ShowAllCommoditiesProduction);
    registry.add("ShowAllCommoditiesPrices", ShowAllCommoditiesPrices);
    registry.add("ShowAllCommoditiesImports", ShowAllCommoditiesImports);
    registry.add("ShowAllCommoditiesExports", ShowAllCommoditiesExports);
    registry.add("ShowAllCommoditiesCountrywise", ShowAllCommoditiesCountrywise);
});

} // namespace
