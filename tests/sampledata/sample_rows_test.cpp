#include "support/database/test_database.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

#include <QRegularExpression>

namespace {

class SampleRows : public testing::Test
{
protected:
    static void SetUpTestSuite() { database = sampleDatabaseCopy(); }
    static void TearDownTestSuite() { database.reset(); }

    static QSet<QString> columnsOf(const QString& table)
    {
        static QHash<QString, QSet<QString>> known;
        if (!known.contains(table)) {
            TRecordSet set = (*database)->select(
                "SELECT TRIM(RDB$FIELD_NAME) AS NAME FROM RDB$RELATION_FIELDS WHERE RDB$RELATION_NAME = :T",
                {{"T", table}});
            for (; !set.Eof(); set.MoveNext())
                known[table] << set.FieldByNameAsString("NAME");
        }
        return known[table];
    }

    // The names in an expression that no column of the tables has.
    static QStringList unknownNames(const QString& expression, const QStringList& tables)
    {
        static const QRegularExpression name("[A-Za-z][A-Za-z0-9_$]*");
        static const QSet<QString> functions{"IIF"};
        QStringList unknown;
        for (auto found = name.globalMatch(expression); found.hasNext();) {
            const QString word = found.next().captured().toUpper();
            const bool known =
                functions.contains(word) || std::ranges::any_of(tables, [&](const QString& table) {
                    return columnsOf(table).contains(word);
                });
            if (!known)
                unknown << word;
        }
        return unknown;
    }

    static std::unique_ptr<TestDatabase> database;
};

std::unique_ptr<TestDatabase> SampleRows::database;

struct Layout
{
    const char* table;
    const char* field;
    QStringList data; // empty: the row names its table in FIELDFROM
};

TEST_F(SampleRows, everyFieldOfALayoutRowIsAColumnOfTheTablesItIsReadFrom)
{
    const QList<Layout> layouts{
        {"FINANCE_FMT", "FIELDNAME", {"AG"}},
        {"FINANCE_FMT", "INDFIELDNAME", {"AG"}},
        {"CONSFINANCE_FMT", "FIELDNAME", {"CAG"}},
        {"FINSUBDIV_FMT", "SUBDIVISION", {}},
        {"CONSFINSUBDIV_FMT", "SUBDIVISION", {}},
        {"QUARTERLY_DISP_FMT", "FIELDNAME", {"QUARTERLY"}},
        {"QUARTERLY_DISP_FMT", "FIELDNAME", {"HYREPORTED"}},
        {"CONH_QUARTERLY_DISP_FMT", "FIELDNAME", {"CONQUARTERLY"}},
        {"QUAT_SUB_DISP_FMT", "SUBDIVISION", {"HY3"}},
        {"CONQUAT_SUB_DISP_FMT", "SUBDIVISION", {"CONHY3"}},
        {"CONSOL_QUAT_SUB_DISP_FMT", "SUBDIVISION", {"CONHYREPORTED"}},
        {"AGG_QUARTERLY_DISP_FMT", "FIELDNAME", {"QUARTERLY"}},
        {"AGG_QUARTERLYH_DISP_FMT", "FIELDNAME", {"HY1_2"}},
        {"AGG_FULLYEAR_DISP_FMT", "FIELDNAME", {"HY3"}},
        {"RESULT_INDEX_DISP_FMT", "FIELDNAME", {"QUARTERLY"}},
        {"CONRESULT_INDEX_DISP_FMT", "FIELDNAME", {"CONQUARTERLY"}},
        {"TTM_DISP_FMT", "FIELDNAME", {"QUARTERLY"}},
        {"CONTTM_DISP_FMT", "FIELDNAME", {"CONQUARTERLY"}},
        {"QUARTERLY_TRAIL_DISP_FMT", "FIELDNAME", {"QUARTERLY"}},
        {"CF_CONDENSED_FMT", "FIELDNAME", {"CASHFLOW"}},
        {"CF_DETAILED_FMT", "SUBDIVISION", {"CASHFLOW"}},
        {"CF_DETAILED_FMT_INDUSTRY", "INDFIELDNAME", {"CASHFLOW"}},
        {"FINVIEW_DISP_FMT_PLUS", "FIELDNAME", {"FINVIEW"}},
        {"KEYFINRATIOS_FMT", "FIELDNAME", {"KEYFINRATIOS"}},
        {"VALUATION_RATIO", "FIELDNAME", {"RATIOS"}},
        {"DUPONT_RATIO", "FIELDNAME", {"RATIOS"}},
        {"VALUATION_RATIO_TTM", "FIELDNAME", {"TTMRATIOS"}},
        {"TIER_FMT", "FIELDNAME", {"TIERICAP"}},
        {"CRAR_FMT", "FIELDNAME", {"CRAR"}},
        {"GRO_FMT", "FIELDNAME", {"GCRE"}},
        {"BANKKEY_FMT", "FIELDNAME", {"BANKKEY"}},
        {"ABSTRACT_DISP_FMT", "FIELDNAME", {"ABSTRACT"}},
        {"FUNDFORMAT", "FIELDNAME", {"FUNDFLOW"}},
    };
    for (const Layout& layout : layouts) {
        SCOPED_TRACE(layout.table);
        TRecordSet rows = (*database)->select(
            QString("SELECT * FROM %1 WHERE %2 IS NOT NULL").arg(layout.table, layout.field));
        EXPECT_GT(rows.RecordCount(), 0);
        const bool linked = columnsOf(layout.table).contains("LNKTABLE");
        for (; !rows.Eof(); rows.MoveNext()) {
            QStringList tables =
                layout.data.isEmpty() ? QStringList{rows.FieldByNameAsString("FIELDFROM")} : layout.data;
            if (linked)
                tables << rows.FieldByNameAsString("LNKTABLE");
            EXPECT_EQ(unknownNames(rows.FieldByNameAsString(layout.field), tables), QStringList())
                << rows.RowNo;
        }
    }
}

TEST_F(SampleRows, everyTreeNodeHasItsGroupItsFolderAndItsMenu)
{
    TRecordSet modules = (*database)->select("SELECT TREEMODNAME, TREEQRY FROM TREEMODULES");
    ASSERT_GT(modules.RecordCount(), 0);
    for (; !modules.Eof(); modules.MoveNext()) {
        const QString module = modules.FieldByNameAsString("TREEMODNAME");
        const QString lost =
            QString(
                "SELECT LIST(C.CHILDNAME) FROM %1CHILDTREE C"
                " WHERE NOT EXISTS (SELECT 1 FROM %1PARENTTREE P WHERE P.PARENT_ID = C.PARENT_ID)"
                " OR NOT EXISTS (SELECT 1 FROM RIGHTCLICKPOPUPNEW R WHERE R.RIGHTCLICKID = C.RIGHTCLICKID)"
                " OR C.PARENT <> '-1' AND NOT EXISTS (SELECT 1 FROM %1CHILDTREE F"
                " WHERE F.PARENT_ID = C.PARENT_ID AND F.CHILDNAME = C.PARENT"
                " AND F.CHILD_INFO = 'HAS_CHILD' AND F.NODE_ORDER < C.NODE_ORDER)")
                .arg(module);
        EXPECT_EQ((*database)->selectValue(lost).toString(), "") << module.toStdString();

        const int active =
            (*database)
                ->selectValue(QString("SELECT COUNT(*) FROM %1CHILDTREE C JOIN %1PARENTTREE P"
                                      " ON P.PARENT_ID = C.PARENT_ID WHERE C.ACTIVE = 'T' AND P.ACTIVE = 'T'")
                                  .arg(module))
                .toInteger();
        const QString nodes =
            modules.FieldByNameAsString("TREEQRY").remove("SavePrintOptions", Qt::CaseInsensitive);
        EXPECT_EQ((*database)->select(nodes).RecordCount(), active) << module.toStdString();
    }
}

// What stands above the first total of each balance sheet gives the total, and the assets give the same.
TEST_F(SampleRows, bothSidesOfEveryBalanceSheetAddUpAsLaidOut)
{
    struct Statement
    {
        const char *layout, *data;
    };
    for (const Statement& statement : {Statement{"FINANCE_FMT", "AG"}, {"CONSFINANCE_FMT", "CAG"}}) {
        for (const QString type : {"GEN", "BANK"}) {
            SCOPED_TRACE(statement.layout + (' ' + type.toStdString()));
            TRecordSet rows = (*database)->select(
                QString("SELECT * FROM %1 WHERE TYPE = :T AND BOP = 'B' AND FIELDNAME IS NOT NULL"
                        " ORDER BY ROWNO")
                    .arg(statement.layout),
                {{"T", type}});
            QStringList sources;
            for (; rows.FieldByNameAsString("COMMONSIZE") != "BCS1"; rows.MoveNext()) {
                ASSERT_FALSE(rows.Eof());
                if (rows.FieldByNameAsString("BOLD") == "F")
                    sources << rows.FieldByNameAsString("FIELDNAME");
            }
            const QString total = rows.FieldByNameAsString("FIELDNAME");
            ASSERT_TRUE(rows.MoveTo({{"DISPLAYNAME", "Total Assets"}}));

            const QString sheets =
                QString("FROM %1 A JOIN NEWCOMPDATA N ON N.CO_CODE = A.CO_CODE WHERE N.DISP_TYPE = '%2'")
                    .arg(statement.data, type);
            EXPECT_GT(
                (*database)->selectValue("SELECT COUNT(*) " + sheets + " AND " + total + " > 1").toInteger(),
                0);
            const QString unequal = "SELECT COUNT(*) " + sheets + " AND (ABS(" + total + " - (" +
                                    sources.join(" + ") + ")) > 0.01 OR ABS(" + total + " - (" +
                                    rows.FieldByNameAsString("FIELDNAME") + ")) > 0.01)";
            EXPECT_EQ((*database)->selectValue(unequal).toInteger(), 0);
        }
    }
}

// From the gross profit, which leaves out voluntary retirement, each cost leads on to the profit.
TEST_F(SampleRows, costsOfAComparisonAddUpAndCountOnce)
{
    const auto row = [](const char* description) {
        return "(" +
               (*database)
                   ->selectValue("SELECT DETAILS FROM FINSTAT WHERE DESCRIPTION = ?", {description})
                   .toString() +
               ")";
    };
    QString rest = row("Gross profit") + " + " + row("Other income");
    for (const char* cost : {"Selling and administration", "Insurance", "Other expenses", "Depreciation",
                             "Net Profit before interest and tax"})
        rest += " - " + row(cost);
    const TRecordSet companies =
        (*database)->select("SELECT COUNT(*), MAX(ABS(" + rest +
                            " - PL2.VRS)) FROM AG JOIN PL2 ON PL2.CO_CODE = AG.CO_CODE AND PL2.YRC = AG.YRC");
    EXPECT_GT(companies.FieldAsInteger(0), 50);
    EXPECT_LT(companies.FieldAsFloat(1), 0.005);
}

} // namespace
