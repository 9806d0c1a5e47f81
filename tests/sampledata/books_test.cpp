#include "support/database/test_database.h"

#include <QProcess>

#include <gtest/gtest.h>

namespace {

struct Rule
{
    const char* name;
    const char* rows; // every row that the rule is about, with a column WRONG: by how much it is broken
};

const Rule rules[] = {
    {"balance sheets balance",
     "SELECT SHARECAP + RESTOT + SLOAN + TOTOLOAN - FIXASSETS - LNFUNDS - INVEST - ADVAN - "
     "NWCAP - MEXP AS WRONG FROM AG"},
    {"consolidated ones too",
     "SELECT SHARECAP + RESTOT + MININTL + SLOAN + TOTOLOAN - FIXASSETS - LNFUNDS - INVEST - "
     "ADVAN - NWCAP - MEXP AS WRONG FROM CAG"},
    {"profit follows from sales",
     "SELECT STO - EXD + OTHINC - RMC - \"VALUE\" + EXPCAP + STOCK_ADJ - \"INT\" - DEPN - TAX - "
     "FBTAX - DEFTAX + PYADJ + EXTRAITEM - NP AS WRONG FROM AG"},
    {"profit goes into reserves", "SELECT B.RES + A.SHARECAP - B0.RES - A0.SHARECAP - A.NP + A.DIVR + "
                                  "A.PRDIV + A.DIVTAX AS WRONG FROM AG A JOIN BS1 B "
                                  "ON B.CO_CODE = A.CO_CODE AND B.YRC = A.YRC JOIN AG A0 ON A0.CO_CODE = "
                                  "A.CO_CODE AND A0.YRC = A.YRC - 100 JOIN BS1 "
                                  "B0 ON B0.CO_CODE = A0.CO_CODE AND B0.YRC = A0.YRC"},
    {"a group appropriates only its own part of the profit",
     "SELECT NP - MININTP2 + PNLBF - APPROP AS WRONG FROM CAG"},
    {"cash flow leads to the balance sheet's cash",
     "SELECT C.CCACEBEG + C.ANCFFOA + C.BNCUIIA + C.CNCUIFA - A.CASH AS WRONG FROM CASHFLOW C JOIN AG A ON "
     "A.CO_CODE = "
     "C.CO_CODE AND A.YRC = C.YRC"},
    {"what funds come in is what they are used for",
     "SELECT CASHPROFIT + INCEQTY + INCOTHNET + INCLOAN + DECGBL + DECINVEST + DECWCAP + OTHSFUND - CASHLOSS "
     "- "
     "DECOTHNET - DECLOAN - INCGBL - INCINVEST - INCWCAP - DIVIDEND - OTHAFUND AS WRONG FROM FUNDFLOW"},
    {"quarters add up to the year", "SELECT SUM(Q.NPHYL) - MAX(A.NP) + SUM(Q.STOHYL) - MAX(A.STO - A.EXD) AS "
                                    "WRONG FROM AG A JOIN QUARTERLY Q ON Q.CO_CODE "
                                    "= A.CO_CODE AND Q.YRC BETWEEN A.YRC - 99 AND A.YRC WHERE A.NOM = 12 AND "
                                    "A.YRC - A.YRC / 100 * 100 = 3 GROUP BY "
                                    "A.CO_CODE, A.YRC HAVING COUNT(*) = 4"},
    {"halves add up to the year",
     "SELECT Y.NPHYL - H1.NPHYL - H2.NPHYL AS WRONG FROM HYREPORTED Y JOIN HYREPORTED H2 ON H2.CO_CODE = "
     "Y.CO_CODE AND "
     "H2.YRC = Y.YRC AND H2.NOOFMONTHS = 2 JOIN HYREPORTED H1 ON H1.CO_CODE = Y.CO_CODE AND H1.YRC = Y.YRC - "
     "94 AND "
     "H1.NOOFMONTHS = 1 WHERE Y.NOOFMONTHS = 3 AND Y.YRC - Y.YRC / 100 * 100 = 3"},
    {"a group sells at least what its parent sells", "SELECT IIF(C.STO < A.STO, 1, 0) AS WRONG FROM CAG C "
                                                     "JOIN AG A ON A.CO_CODE = C.CO_CODE AND A.YRC = C.YRC"},
    {"segments add up to the company, and their quarters to the year",
     "SELECT ABS(S.STO - S.STO1 - S.STO2 - S.STO3 - S.STO4 - S.STO5 - S.STO6 - S.STO7 - S.STO8 - S.STO9 - "
     "S.STO10) + ABS(S.PBT - S.PBT1 - S.PBT2 - S.PBT3 - S.PBT4 - S.PBT5 - S.PBT6 - S.PBT7 - S.PBT8 - S.PBT9 "
     "- "
     "S.PBT10) + ABS(COALESCE(Y.PBIT - S.PBT + Y.STO1 - S.STO1 + Y.PBIT2 - S.PBT2, 0)) AS WRONG FROM "
     "SEGMENTRESULT S LEFT JOIN FINSEG Y ON Y.CO_CODE = S.CO_CODE AND Y.YRC = S.YRC AND Y.SEGTYPE = "
     "S.SEGTYPE "
     "AND S.RTYPE = 'F'"},
    {"segments lead to the year's tax",
     "SELECT S.PBIT + S.OTHEXP + S.PLOINC + S.EOIE - S.\"INT\" - S.NP - A.TAX - A.FBTAX - A.DEFTAX AS WRONG "
     "FROM FINSEG S JOIN AG A ON A.CO_CODE = S.CO_CODE AND A.YRC = S.YRC"},
    {"those of groups too",
     "SELECT S.PBIT + S.OTHEXP + S.PLOINC + S.EOIE - S.\"INT\" - S.NP - A.TAX - A.FBTAX - A.DEFTAX AS WRONG "
     "FROM CONSEG S JOIN CAG A ON A.CO_CODE = S.CO_CODE AND A.YRC = S.YRC"},
    {"shareholders hold all shares", "SELECT N.NPFSUBTOT + N.NPMSUBTOT + N.NPISUBTOT + N.NPSUBTOT + N.NCUST "
                                     "- Q.EQCHYL * 10000000 / Q.FVHYL AS WRONG FROM "
                                     "NEWSHPA N JOIN QUARTERLY Q ON Q.CO_CODE = N.CO_CODE AND Q.YRC = N.YRC"},
    {"what a company has invested is in the balance sheet",
     "SELECT A.INVEST - I.COST AS WRONG FROM AG A JOIN (SELECT CO_CODE, YRC, SUM(VAL_F_INV) AS COST FROM "
     "(SELECT CO_CODE, YRC, VAL_F_INV FROM QUOTED UNION ALL SELECT CO_CODE, YRC, VAL_F_INV FROM UNQUOTED "
     "UNION ALL SELECT CO_CODE, YRC, VAL_F_INV FROM QUOTEDUNITS UNION ALL "
     "SELECT CO_CODE, YRC, VAL_F_INV FROM UNQUOTEDUNITS UNION ALL SELECT CO_CODE, YRC, VAL_F_INV FROM "
     "GOVTSEC UNION ALL SELECT CO_CODE, YRC, VAL_F_INV FROM DEBENTURE) GROUP BY 1, 2) I ON I.CO_CODE = "
     "A.CO_CODE AND I.YRC = A.YRC"},
    {"the credit risks of a bank add up",
     "SELECT GTBVTC - GTBVADV - GTBVINV - GTBVOA - GTBVMR - GTBVNMR AS WRONG FROM CRERWA UNION ALL "
     "SELECT GTRWATC - GTRWATF - GTRWANF FROM CRERWA UNION ALL SELECT LHRWATF - LHRWAADV - LHRWAINV - "
     "LHRWAOA FROM CRERWA UNION ALL SELECT GTBVNF - LHBVNF - EHBVNF - AHBVNF FROM CRERWA"},
    {"the country makes in a year what it makes in its months",
     "SELECT D.DATA - SUM(K.CDDATA) AS WRONG FROM CDTYDATA D JOIN CDTYMAS M ON M.COMMCODE = D.COMMCODE JOIN "
     "COMMODITYMASTER_KIV C ON C.COMMODITYNAME = M.COMMNAME JOIN CSOPRODDATA_KIV K ON K.COMMODITYCODE = "
     "C.COMMODITYCODE AND K.CDDATE > DATEADD(-1 YEAR TO D.\"DATE\") AND K.CDDATE <= D.\"DATE\" WHERE "
     "D.COMMCODE > 200 GROUP BY D.COMMCODE, D.\"DATE\", D.DATA"},
    {"the score board compares each quarter with the one before",
     "SELECT S.QTRGR - (Q.NPHYL - P.NPHYL) / ABS(P.NPHYL) * 100 AS WRONG FROM SCOREBOARD S JOIN LATQT L ON "
     "L.CO_CODE = S.SNO JOIN QUARTERLY Q ON Q.CO_CODE = S.SNO AND Q.YRC = L.LATEST JOIN QUARTERLY P ON "
     "P.CO_CODE = S.SNO AND P.YRC = L.LATEST1 UNION ALL SELECT S.PQTRGR - (Q.NPHYL - P.NPHYL) / ABS(P.NPHYL) "
     "* 100 FROM SCOREBOARD S JOIN LATQT L ON L.CO_CODE = S.SNO JOIN QUARTERLY Q ON Q.CO_CODE = S.SNO AND "
     "Q.YRC = L.LATEST1 JOIN QUARTERLY P ON P.CO_CODE = S.SNO AND P.YRC = L.LATEST2"},
    {"prices lie between their extremes", "SELECT IIF(\"CLOSE\" > HIGH OR \"CLOSE\" < LOW OR \"OPEN\" > HIGH "
                                          "OR \"OPEN\" < LOW OR LOW <= 0, 1, 0) AS WRONG FROM "
                                          "DLYPRICEBSE"},
    {"a year has the same highest and lowest price wherever they are kept",
     "SELECT S.HI52 - COALESCE(E.HIGH52, E.NHIGH52) AS WRONG FROM SCOREBOARD S JOIN LATESTEQC E ON E.CO_CODE "
     "= S.SNO UNION ALL SELECT S.LO52 - COALESCE(E.LOW52, E.NLOW52) FROM SCOREBOARD S JOIN LATESTEQC E ON "
     "E.CO_CODE = S.SNO"},
    {"adjusted prices don't jump at splits and bonuses",
     "SELECT IIF(ABS(\"RETURN\") > 40, 1, 0) AS WRONG FROM DLYPRICENSE"},
    {"nobody trades at weekends",
     "SELECT IIF(EXTRACT(WEEKDAY FROM \"DATE\") IN (0, 6), 1, 0) AS WRONG FROM DLYPRICEBSE"},
};

TEST(SampleDatabase, BooksAndPricesAreConsistent)
{
    const auto database = sampleDatabaseCopy();
    for (const Rule& rule : rules) {
        const TRecordSet result = database->connection().select(
            QString("SELECT COUNT(*), MAX(ABS(WRONG)) FROM (%1) R").arg(rule.rows));
        EXPECT_GT(result.FieldAsInteger(0), 50) << rule.name;
        EXPECT_LT(result.FieldAsFloat(1), 0.005) << rule.name;
    }
}

TEST(SampleDatabase, ASubsidiaryHasOneSetOfFigures)
{
    const auto database = sampleDatabaseCopy();
    const TRecordSet result = database->connection().select(
        "SELECT COUNT(*), MAX(ABS(S.STOSUB - A.STO) + ABS(S.PATSUB - A.NP) + ABS(S.RESSUB - A.RESTOT) + "
        "ABS(S.EQCSUB - B.EQC)), MAX(ABS(S.NOOFSHARE - H.N_SH_HLD)) FROM SUBSIND S "
        "JOIN AG A ON A.CO_CODE = 35 AND A.YRC = S.YRC JOIN BS1 B ON B.CO_CODE = 35 AND B.YRC = S.YRC "
        "JOIN UNQUOTED H ON H.CO_CODE = S.CO_CODE AND H.INVCO_CODE = 35 AND H.YRC = S.YRC "
        "WHERE S.CO_CODE = 6 AND S.SUBNAME = 'Indravanta Components Ltd'");
    EXPECT_EQ(result.FieldAsInteger(0), 3);
    EXPECT_LT(result.FieldAsFloat(1), 0.005);
    EXPECT_LT(result.FieldAsFloat(2), 1);
}

// The price that was paid falls to a fifth on the day of the split 10:2, the adjusted one doesn't.
TEST(SampleDatabase, SplitShowsInUnadjustedPricesOnly)
{
    const auto database = sampleDatabaseCopy();
    const TRecordSet result =
        database->connection().select("SELECT FIRST 1 A.FACTOR / B.FACTOR, A.\"CLOSE\" / B.\"CLOSE\" FROM "
                                      "DLYPRICEBSE A JOIN DLYPRICEBSE B ON B.CO_CODE = "
                                      "A.CO_CODE AND B.\"DATE\" > A.\"DATE\" AND B.\"DATE\" < A.\"DATE\" + 5 "
                                      "WHERE A.CO_CODE = 6 AND A.FACTOR = 5 AND "
                                      "B.FACTOR = 1");
    EXPECT_DOUBLE_EQ(result.FieldAsFloat(0), 5);
    EXPECT_NEAR(result.FieldAsFloat(1), 1, 0.2);
}

class Built
{
public:
    Built(int companies, int seed, const QStringList& more = {})
    {
        QProcess builder;
        builder.setProcessChannelMode(QProcess::ForwardedChannels);
        builder.start(MAKE_SAMPLE_DATABASE,
                      QStringList{"--companies", QString::number(companies), "--years", "2", "--seed",
                                  QString::number(seed), "--until", "2026-12-31", "--out", m_folder.path()} +
                          more);
        EXPECT_TRUE(builder.waitForFinished(120000));
        EXPECT_EQ(builder.exitCode(), 0);
        m_connection = std::make_unique<TFIBXConnection>(QString(), m_folder.filePath("QJDATANEW.gdb"),
                                                         "SYSDBA", "masterkey");
    }

    QStringList contents(int companies)
    {
        QStringList lines;
        const QString chosen =
            QString(" WHERE CO_CODE IN (SELECT FIRST %1 CO_CODE FROM MASTER ORDER BY CO_CODE)")
                .arg(companies);
        for (const QString& columns :
             {QString("CO_CODE || CO_NAME || HSE_CODE FROM MASTER"),
              QString("CO_CODE || YRC || STO || NP || CASH FROM AG"),
              QString("CO_CODE || YRC || NPHYL FROM QUARTERLY"),
              QString("CO_CODE || \"DATE\" || \"CLOSE\" || VOLUME FROM DLYPRICENSE")})
            lines << m_connection
                         ->selectValue("SELECT SUM(MOD(HASH(" +
                                       QString(columns).replace(" FROM", "), 1000003)) FROM") + chosen)
                         .toString();
        return lines;
    }

    TFIBXConnection* operator->() { return m_connection.get(); }
    QString fileName() const { return m_folder.filePath("QJDATANEW.gdb"); }

    bool survivesPowerFailures()
    {
        return m_connection->selectValue("SELECT MON$FORCED_WRITES FROM MON$DATABASE").toInteger() == 1;
    }

private:
    QTemporaryDir m_folder;
    std::unique_ptr<TFIBXConnection> m_connection;
};

TEST(SampleDatabase, SeedAloneDecidesWhatACompanyIs)
{
    Built small(13, 5);
    Built large(16, 5);
    Built other(13, 6);
    EXPECT_EQ(small.contents(13), large.contents(13));
    EXPECT_NE(small.contents(13)[1], other.contents(13)[1]);
    EXPECT_NE(small.contents(13)[3], other.contents(13)[3]);
    EXPECT_TRUE(small.survivesPowerFailures()); // people save their work in it
}

TEST(SampleDatabase, ANewcomerHasAQuarterOfResultsOnAnyDay)
{
    Built database(7, 5, {"--until", "2027-01-31"}); // listed in December, results of September
    EXPECT_EQ(database->selectValue("SELECT COUNT(*) FROM QUARTERLY WHERE CO_CODE = 41").toInteger(), 1);
}

TEST(SampleDatabase, ANewOneHasFreshLayoutsAndWhatPeopleSaved)
{
    Built old(1, 5);
    const QByteArray logo = QByteArray("\x89PNG").repeated(20000);
    old->execute("UPDATE SCHEDULEFMT SET QUERY = 'Our view', RAW = ? WHERE SCHID = 1", {logo});
    old->execute("DELETE FROM SCHEDULEFMT WHERE SCHID = 12"); // came later
    old->execute("INSERT INTO PEERSET (USERID, PS_NAME, CO_CODE) VALUES ('ANALYST', 'Mine', 6)");
    old->execute("INSERT INTO GRAPHNOTE (SUBJECT) VALUES ('first')");
    old->execute("DELETE FROM COMPANYCHILDTREE");
    old->Disconnect();

    Built fresh(1, 5, {"--before", old.fileName()});
    const TRecordSet saved = fresh->select("SELECT QUERY, RAW FROM SCHEDULEFMT WHERE SCHID = 1");
    EXPECT_EQ(saved.FieldAsString(0), "Our view");
    EXPECT_EQ(saved.FieldAsVariant(1).toBytes(), logo);
    EXPECT_FALSE(fresh->selectValue("SELECT RAW FROM SCHEDULEFMT WHERE SCHID = 12").isNull());
    EXPECT_EQ(fresh->selectValue("SELECT COUNT(*) FROM PEERSET WHERE PS_NAME = 'Mine'").toInteger(), 1);
    fresh->execute("INSERT INTO GRAPHNOTE (SUBJECT) VALUES ('second')"); // with a number of its own
    EXPECT_EQ(fresh->selectValue("SELECT COUNT(*) FROM GRAPHNOTE").toInteger(), 2);
    EXPECT_GT(fresh->selectValue("SELECT COUNT(*) FROM COMPANYCHILDTREE").toInteger(), 100);
}

} // namespace
