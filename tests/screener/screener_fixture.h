#pragma once

#include "core/database/connection.h"
#include "screener/model/fields/column_of_field.h"
#include "screener/model/fields/field_catalogue.h"
#include "screener/model/statement/screener_money.h"
#include "screener/model/statement/screener_sql.h"
#include "support/session_test.h"

#include <gtest/gtest.h>

inline constexpr const char* NetSales = "FINANCE - PROFIT AND LOSS ACCOUNT - Net Sales";
inline constexpr const char* NetProfit = "FINANCE - PROFIT AND LOSS ACCOUNT - Net Profit";

// Screens put together from the fields that the trees offer, on a copy of the sample database.
class ScreenerTest : public SessionTest
{
protected:
    ScreenerTest() { screen.domain = {{"All Companies", "-1"}}; }

    // "FINANCE - BALANCE SHEET - Net Block"
    TFldNodeInfo field(const QString& path) const
    {
        const QList<TableNode> tree = BuildScreenerTrees(database(), "FILTERS", screen.aggregate, "ANALYST");
        for (int i = 0; i < tree.size(); ++i) {
            const QString table = pathOf(tree, i) + " - ";
            if (!path.startsWith(table))
                continue;
            for (const TFldNodeInfo& field : fieldsOf(database(), tree, i, screen.aggregate, "ANALYST")) {
                if (table + field.DisplayName == path)
                    return field;
            }
        }
        throw std::runtime_error("There is no field " + path.toStdString());
    }
    void add(const QString& path, const QString& period = {}, const QStringList& criteria = {})
    {
        ScreenerColumn column = columnOf(field(path), screen, catalogue);
        if (!period.isNull())
            column.period = period;
        if (!criteria.isEmpty())
            column.criteria = criteria;
        screen.columns << column;
    }

    ScreenerQuery query(const ScreenerSqlOptions& options = {}) const
    {
        return GenerateScreenerSql(screen, catalogue, options);
    }
    TRecordSet rows(const ScreenerSqlOptions& options = {}) const
    {
        const TScreenerCurrConv money(database(), screen.currencyCode, screen.valuesIn);
        return database().select(money.withFactors(query(options).sql));
    }
    static QString textOf(TRecordSet rows)
    {
        QString text;
        for (; !rows.Eof(); rows.MoveNext()) {
            for (int i = 0; i < rows.FieldCount(); ++i) {
                const bool isNumber = rows.FieldType(i) == ftFloat && !rows.FieldIsNull(i);
                text += (isNumber ? QString::number(rows.FieldAsFloat(i), 'f', 4)
                                  : rows.FieldAsString(i).trimmed()) +
                        (i + 1 < rows.FieldCount() ? "|" : "\n");
            }
        }
        return text;
    }

    const ScreenerCatalogue catalogue{database()};
    ScreenerDefinition screen;
};
