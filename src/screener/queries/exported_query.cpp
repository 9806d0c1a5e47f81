#include "screener/queries/exported_query.h"

#include "screener/model/saved/sheet_details.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QRegularExpression>

namespace {

QList<ScreenerQuery::Field> columnsOf(const ScreenerSheet& sheet)
{
    const GridDocument& grid = sheet.grid;
    const QList<ScreenerQuery::Field>& fields = sheet.query.fields;
    QList<ScreenerQuery::Field> columns;
    for (int i = 1; i < (sheet.transposed ? grid.rowCount() : grid.colCount()); ++i) {
        const bool isShown =
            sheet.transposed ? grid.isRowShown(i) && !grid.rowData(i).isSummary : grid.isColShown(i);
        if (!isShown)
            continue;
        const QString name = sheet.transposed ? grid.rowData(i).field : grid.colData(i).field;
        const auto field = std::ranges::find(fields, name, &ScreenerQuery::Field::name);
        columns << ScreenerQuery::Field{-1, name, sheet.transposed ? grid.text(0, i) : grid.text(i, 0),
                                        field == fields.end() ? QString() : field->type};
    }
    return columns;
}

bool isSelect(const QString& sql)
{
    static const QRegularExpression select(R"(^\s*(SELECT|WITH)\b)",
                                           QRegularExpression::CaseInsensitiveOption);
    return sql.contains(select); // the server takes one statement at a time
}

} // namespace

QString exportedQueryOf(const ScreenerSheet& sheet, const QString& title)
{
    SheetQuery query = sheet.query;
    query.fields = columnsOf(sheet);
    if (query.sql.isEmpty() || query.fields.isEmpty())
        return {};
    const ScreenerDefinition& screen = sheet.screen;
    QJsonArray domain;
    for (const DomainEntry& entry : screen.domain)
        domain << QJsonArray{entry.code, screen.aggregate ? entry.name : QString()};
    const QJsonObject exported{{"title", title},
                               {"query", detailsOf(query)},
                               {"transposed", sheet.transposed},
                               {"aggregate", screen.aggregate},
                               {"order", int(screen.companyOrder)},
                               {"currency", screen.currencyCode},
                               {"unit", screen.valuesIn},
                               {"domain", domain}};
    return QString::fromUtf8(QJsonDocument(exported).toJson(QJsonDocument::Compact));
}

std::optional<ExportedQuery> readExportedQuery(const QString& text)
{
    const QJsonObject exported = QJsonDocument::fromJson(text.toUtf8()).object();
    ExportedQuery read;
    read.title = exported["title"].toString();
    read.query = readQuery(exported["query"].toObject());
    read.transposed = exported["transposed"].toBool();
    read.screen.aggregate = exported["aggregate"].toBool();
    read.screen.companyOrder = CompanyOrder(exported["order"].toInt());
    read.screen.currencyCode = exported["currency"].toString();
    read.screen.valuesIn = exported["unit"].toString();
    for (const QJsonValue& entry : exported["domain"].toArray())
        read.screen.domain << DomainEntry{entry[1].toString(), entry[0].toString()};
    if (!isSelect(read.query.sql) || read.query.fields.isEmpty() || read.screen.domain.isEmpty())
        return {};
    return read;
}
