#include "screener/model/fields/column_of_field.h"
#include "screener/model/fields/field_catalogue.h"
#include "screener/model/fields/field_trees.h"
#include "screener/model/statement/screener_money.h"
#include "screener/model/statement/screener_sql.h"
#include "support/database/test_session.h"

#include <gtest/gtest.h>

namespace {

struct Offered
{
    QString name;
    ScreenerColumn column;
};

QList<Offered> everyField(const ScreenerCatalogue& catalogue, bool aggregate)
{
    QList<Offered> offered;
    const QList<TableNode> tree = BuildScreenerTrees(catalogue.database(), "FILTERS", aggregate, "ANALYST");
    for (int i = 0; i < tree.size(); ++i) {
        for (const TFldNodeInfo& field : fieldsOf(catalogue.database(), tree, i, aggregate, "ANALYST")) {
            ScreenerDefinition screen;
            screen.aggregate = aggregate;
            offered << Offered{pathOf(tree, i) + " - " + field.DisplayName,
                               columnOf(field, screen, catalogue)};
        }
    }
    return offered;
}

// A statement that the server refuses fails the test by itself.
int rowsOf(const ScreenerCatalogue& catalogue, const ScreenerColumn& column, ScreenerOutput output,
           const QString& currency, bool aggregate = false)
{
    ScreenerDefinition screen;
    screen.columns = {column};
    screen.domain = {{"All Companies", "-1"}};
    screen.aggregate = aggregate;
    screen.currencyCode = currency;
    const ScreenerQuery query = GenerateScreenerSql(screen, catalogue, {.output = output, .valuesOf = 0});
    if (output == ScreenerOutput::CriteriaValues && query.sql.isEmpty())
        return 1; // columns that come from prices have no list of values
    const TScreenerCurrConv money(catalogue.database(), currency, "Cr.");
    QString sql = money.withFactors(query.sql);
    if (aggregate)
        sql.replace("AGGMASTER", "(SELECT CO_CODE FROM MASTER WHERE IND_CODE = '00000141')")
            .replace("000 ", "'Industry' ");
    return catalogue.database().select(sql).RecordCount();
}

TEST(EveryField, RunsAlone)
{
    TestSession session;
    const ScreenerCatalogue catalogue(session.connection());
    const QList<Offered> fields = everyField(catalogue, false);
    EXPECT_GT(fields.size(), 200);
    for (const Offered& field : fields) {
        for (const ScreenerOutput output :
             {ScreenerOutput::NewSheet, ScreenerOutput::Consolidated, ScreenerOutput::CriteriaValues})
            EXPECT_GT(rowsOf(catalogue, field.column, output, "S1"), 0)
                << field.name.toStdString() << " " << int(output);
    }
    for (const Offered& field : everyField(catalogue, true))
        EXPECT_EQ(rowsOf(catalogue, field.column, ScreenerOutput::NewSheet, "S1", true), 1)
            << field.name.toStdString();
}

} // namespace
