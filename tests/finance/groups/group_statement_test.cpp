#include "finance/groups/group_fixture.h"

#include "core/groups/peersets.h"
#include "platform/grid/prof_grid.h"
#include "platform/text/format_number.h"
#include "reports/window_money.h"

#include <QRegularExpression>
#include <QTest>

namespace {

using GroupStatement = GroupScreens;

struct Group
{
    const char* module;
    const char* code;
    const char* members;
    const char* displayType = "GEN";
};

// Companies that end their years in December, one without accounts for years, banks, one that is in the set
// twice.
const Group Groups[] = {
    {"HOUSE", "4-MNCA", "SELECT CO_CODE FROM MASTER WHERE HSE_CODE = 'MNCA'"},
    {"INDUSTRY", "6-00000142", "SELECT CO_CODE FROM INDCDATA WHERE NEW335 = '00000142'"},
    {"INDUSTRY", "6-00000231", "SELECT CO_CODE FROM INDCDATA WHERE NEW335 = '00000231'", "BANK"},
    {"PEERSET", "Dealer's Choice",
     "SELECT DISTINCT CAST(CO_CODE AS INTEGER) FROM PEERSET WHERE PS_NAME = 'Dealer''s Choice'"},
};

struct Screen
{
    const char* name;
    const char* table;
    const char* layout;
};

const Screen Screens[] = {
    {"BALANCE SHEET", "AG",
     "SELECT INDFIELDNAME, DISPLAYNAME FROM FINANCE_FMT WHERE AGG_DISPLAY = 'F' AND BOP = 'B' AND \"TYPE\" = "
     "'%1' AND INDFIELDNAME <> '' ORDER BY ROWNO"},
    {"PROFIT AND LOSS", "AG",
     "SELECT INDFIELDNAME, DISPLAYNAME FROM FINANCE_FMT WHERE AGG_DISPLAY = 'F' AND BOP = 'P' AND \"TYPE\" = "
     "'%1' AND INDFIELDNAME <> '' ORDER BY ROWNO"},
    {"CASH FLOW", "CASHFLOW",
     "SELECT INDFIELDNAME, DISPLAYNAME FROM CF_DETAILED_FMT_INDUSTRY WHERE INDFIELDNAME <> '' ORDER BY "
     "ROWNO"},
};

// What the server adds up: of each company the last accounts, then those of the latest five years, the later
// where a year has two. What is empty counts 0.
QString serverSums(const Group& group, const Screen& screen)
{
    static const QRegularExpression name("(\"?[A-Z]\\w*\"?)");
    QStringList lines{"No Of Companies"}, sums{"COUNT(*)"};
    TRecordSet rows = g_Connection->select(QString(screen.layout).replace("%1", group.displayType));
    for (; !rows.Eof(); rows.MoveNext()) {
        lines << "      " + rows.FieldAsString(1).remove('+');
        sums << "SUM(" + rows.FieldAsString(0).replace(name, "COALESCE(D.\\1, 0)") + ")";
    }

    const QString companies = QString(" FROM %1 D WHERE D.CO_CODE IN (%2)").arg(screen.table, group.members);
    const QString last =
        QString(" AND D.YRC = (SELECT MAX(L.YRC) FROM %1 L WHERE L.CO_CODE = D.CO_CODE").arg(screen.table);
    QStringList columns{last + ")"};
    TRecordSet years =
        g_Connection->select("SELECT FIRST 5 DISTINCT D.\"YEAR\"" + companies + " ORDER BY 1 DESC");
    for (; !years.Eof(); years.MoveNext())
        columns << " AND D.\"YEAR\" = " + years.FieldAsString(0) + last + " AND L.\"YEAR\" = D.\"YEAR\")";
    for (const QString& column : std::as_const(columns)) {
        const TRecordSet added = g_Connection->select("SELECT " + sums.join(", ") + companies + column);
        for (int i = 0; i < lines.size(); ++i)
            lines[i] += "\t" + formatNumber(added.FieldAsFloat(i), i == 0 ? u"0" : u"0.00");
    }
    return lines.join('\n');
}

// The lines with figures, below the names of the columns.
QString linesWithFigures(const TFrmBsPL* window)
{
    QStringList lines = window->ProfGrid1->document().dump().split('\n').mid(1);
    lines.removeIf([](const QString& line) { return !line.contains('\t'); });
    return lines.join('\n');
}

TEST_F(GroupStatement, AddsUpWhatTheServerDoes)
{
    g_Connection->execute("UPDATE AG SET SLOAN = NULL WHERE CO_CODE = 71 AND YRC = 202503");
    for (const Group& group : Groups) {
        for (const Screen& screen : Screens) {
            SCOPED_TRACE(QString("%1 of %2").arg(screen.name, group.code).toStdString());
            TFrmBsPL* window = openGroup(group.module, group.code, screen.name);
            ASSERT_TRUE(window);
            EXPECT_EQ(linesWithFigures(window).toStdString(), serverSums(group, screen).toStdString());
            delete window;
        }
    }
}

TEST_F(GroupStatement, AClickOnAYearShowsItsCompaniesThatAddUpToIt)
{
    for (const char* screen : {"BALANCE SHEET", "CASH FLOW"}) {
        for (const char* year : {"2022", "Latest"}) {
            SCOPED_TRACE(QString("%1 %2").arg(screen, year).toStdString());
            TFrmBsPL* window = openGroup("HOUSE", "4-MNCA", screen);
            changeMoney(*window, loadMoneyView(*g_Connection, "S17", "Mn."));
            const GridDocument whole = window->document();
            const int column = columnOf(window, year);
            ASSERT_GT(column, 0);
            clickCell(window, column, 0);

            EXPECT_EQ(headings(window), QStringList({"Divyasarani Pharma Ltd", "Marenlund Dairy Ltd",
                                                     "Oberhaus Rasayan Foods Ltd"}));
            EXPECT_EQ(window->document().text(2, 1), QString(year) == "2022" ? "202212" : "202512");
            EXPECT_FALSE(window->document().dump().contains("Gross Block+"));
            const GridDocument& companies = window->document();
            ASSERT_EQ(companies.rowCount(), whole.rowCount());
            for (int row = 2; row < whole.rowCount(); ++row) {
                double sum = 0;
                for (int col = 1; col < companies.colCount(); ++col)
                    sum += companies.number(col, row).value_or(0);
                EXPECT_NEAR(sum, whole.number(column, row).value_or(0), 0.02) << row;
            }
            delete window;
        }
    }
}

TEST_F(GroupStatement, RowsOpenIntoPartsThatAddUpToThem)
{
    const QVariantMap views[] = {{},
                                 {{"level", "Detailed"}},
                                 {{"level", "Condensed"}, {"detail", "Comparative"}, {"period", "2022"}},
                                 {{"level", "Detailed"}, {"detail", "Comparative"}, {"period", "All"}}};
    for (const QVariantMap& view : views) {
        SCOPED_TRACE(view.value("level").toString().toStdString());
        TFrmBsPL* window = openGroup("HOUSE", "4-MNCA", "BALANCE SHEET", view);
        GridDocument& grid = window->document();
        const int rows = grid.rowCount(), row = grid.findRow(u"Share Capital", 0);
        if (grid.mark(0, row) == CellMark::Plus)
            clickCell(window, 0, row);
        EXPECT_EQ(grid.text(0, row + 1).trimmed(), "Equity Capital");
        for (int col = 1; col < grid.colCount(); ++col) {
            EXPECT_NEAR(grid.number(col, row + 1).value() + grid.number(col, row + 2).value(),
                        grid.number(col, row).value(), 0.02)
                << col;
        }
        clickCell(window, 0, row);
        EXPECT_EQ(grid.rowCount(), view.value("level") == "Detailed" ? rows - 2 : rows);
        delete window;
    }
}

TEST_F(GroupStatement, YearsOfOtherLengthCanBeMadeAlikeAndEachColumnHasTheRateOfItsTime)
{
    TFrmBsPL* window = openGroup("HOUSE", "4-MNCA", "PROFIT AND LOSS");
    const MoneyView dollars = loadMoneyView(*g_Connection, "S1", "Cr.");
    const auto inDollars = [&dollars](const QString& rupees, int period) {
        return formatNumber(*dollars.shown(rupees.toDouble(), MoneyKind::Amount, period), u"0.00");
    };
    const QString year = cell(window, "Net Sales", "2025"), latest = cell(window, "Net Sales", "Latest");
    changeMoney(*window, dollars);
    EXPECT_EQ(cell(window, "Net Sales", "2025"), inDollars(year, 202503));
    EXPECT_EQ(cell(window, "Net Sales", "Latest"), inDollars(latest, 0));

    choose(window, "CmbAnnual", "Annualised");
    go(window);
    clickCell(window, columnOf(window, "2022"), 0);
    const double sales =
        g_Connection->selectValue("SELECT STO - EXD FROM AG WHERE CO_CODE = 83 AND YRC = 202212").toDouble();
    EXPECT_EQ(cell(window, "Net Sales", "Marenlund Dairy Ltd"),
              inDollars(QString::number(sales * 12 / 9), 202212));

    // What it owned at the end of those nine months stays as it is.
    const auto balance = [this](const char* annual) {
        return openGroup("HOUSE", "4-MNCA", "BALANCE SHEET", {{"annual", annual}})->document().dump();
    };
    EXPECT_EQ(balance("Annualised"), balance("Reported"));
}

TEST_F(GroupStatement, CommonCompaniesAreComparedAmongThemselves)
{
    const QString gaps = "Ranavriksha Castings Ltd"; // no accounts for 2023
    TFrmBsPL* window = openGroup("HOUSE", "4-INDP", "BALANCE SHEET");
    const int all = cell(window, "No Of Companies", "2026").toInt();
    choose(window, "CmbCommonsize", "Common Companies");
    go(window);
    EXPECT_EQ(headings(window), QStringList({"2026", "2025", "2024", "2023", "2022"}));
    EXPECT_EQ(cell(window, "No Of Companies", "2026").toInt(), all - 1);

    choose(window, "CmbDetail", "Comparative");
    choose(window, "CmbBase", "2026");
    go(window);
    EXPECT_EQ(headings(window).size(), all - 1);
    EXPECT_FALSE(headings(window).contains(gaps));
    EXPECT_TRUE(window->caption().contains("Comparative - Common Companies"));
    choose(window, "CmbBase", "2024");
    go(window);
    EXPECT_FALSE(headings(window).contains(gaps));

    choose(window, "CmbCommonsize", "Common Size");
    go(window);
    EXPECT_TRUE(headings(window).contains(gaps));
    EXPECT_EQ(cell(window, "Total Liabilities", gaps), "100.00");
}

TEST_F(GroupStatement, TheOptionBarOffersWhatAViewNeeds)
{
    TFrmBsPL* window = openGroup("INDUSTRY", "6-00000142", "PROFIT AND LOSS");
    const struct
    {
        const char* list;
        const char* entry;
        QStringList lists; // behind those for detail, companies and length
        QStringList views;
    } steps[] = {
        {"CmbCommonsize", "Common Size", {"CmbBase1"}, {"Actual", "Common Size", "Common Companies"}},
        {"CmbCommonsize",
         "Common Companies",
         {"cmbfrmyr", "Label7", "cmbtoyr"},
         {"Actual", "Common Size", "Common Companies"}},
        {"CmbDetail", "Comparative", {"CmbBase", "cmbfrmyr", "Label7", "cmbtoyr"}, {"Actual", "Common Size"}},
        {"CmbBase", "Latest", {"CmbBase"}, {"Actual", "Common Size"}},
        {"CmbCommonsize", "Common Size", {"CmbBase1", "CmbBase"}, {"Actual", "Common Size"}},
        {"cmbcond", "Detailed", {"CmbBase"}, {"Actual"}},
        {"CmbDetail", "Aggregated", {}, {"Actual"}},
    };
    for (const auto& step : steps) {
        choose(window, step.list, step.entry);
        QStringList expected{"cmbcond", "CmbDetail", "CmbAnnual", "CmbCommonsize"};
        EXPECT_EQ(window->pnlBottom->shownControls(), expected + step.lists + QStringList("Button1"))
            << step.entry;
        EXPECT_EQ(window->list("CmbCommonsize")->texts(), step.views) << step.entry;
    }
}

TEST_F(GroupStatement, WhatFindsNothingLeavesTheWindowAsItWas)
{
    TFrmBsPL* window = openGroup("INDUSTRY", "6-00000112", "BALANCE SHEET");
    TFrmBsPL* other = openGroup("HOUSE", "4-MNCA", "BALANCE SHEET");
    const QString before = window->document().dump();
    choose(window, "CmbCommonsize", "Common Companies");
    go(window);
    EXPECT_EQ(messages.texts(), QStringList("No Common Companies for this period"));
    EXPECT_EQ(window->document().dump(), before);
    choose(window, "CmbCommonsize", "Actual");
    go(window);
    EXPECT_EQ(window->document().dump(), before); // not the companies of the other one
    delete other;
}

TEST_F(GroupStatement, OpensForOneLevelOfIndustriesAndHousesAndWithoutBooks)
{
    EXPECT_FALSE(openGroup("INDUSTRY", "5-142", "BALANCE SHEET"));
    EXPECT_FALSE(openGroup("HOUSE", "3-11", "CASH FLOW"));
    EXPECT_EQ(messages.texts(), QStringList({"Balance sheet is only for the 6th level of Industry",
                                             "Cash flow is only for the 4th level of House"}));

    g_Connection->execute("INSERT INTO PEERSET (USERID, PS_NAME, CO_CODE, PS_TYPE) VALUES ('ANALYST', 'No "
                          "books', '424242', 'COM')");
    TFrmBsPL* window = openGroup("PEERSET", "No books", "BALANCE SHEET");
    ASSERT_TRUE(window);
    EXPECT_EQ(headings(window), QStringList("Latest"));
    EXPECT_EQ(cell(window, "No Of Companies", "Latest"), "0");
    EXPECT_EQ(cell(window, "Total Assets", "Latest"), "0.00");
    EXPECT_FALSE(openGroup("PEERSET", "No books", "PROFIT AND LOSS"));
    EXPECT_EQ(messages.texts().last(), "No Data Found");
    EXPECT_FALSE(openGroup("PEERSET", "Makers of Machines", "BALANCE SHEET")); // which are industries
    EXPECT_EQ(messages.texts().last(), "No Companies Found");
}

TEST_F(GroupStatement, AClickOnAYearOpensItsCompaniesAndMarksNone)
{
    TFrmBsPL* window = openGroup("HOUSE", "4-MNCA", "BALANCE SHEET");
    window->show();
    TProfGrid* grid = window->ProfGrid1;
    QTest::mouseClick(grid->viewport(), Qt::LeftButton, {}, grid->cellRect(2, 1).center());
    EXPECT_TRUE(window->caption().contains("Comparative")) << window->caption().toStdString();
    EXPECT_TRUE(grid->selection().isEmpty());
}

TEST_F(GroupStatement, FollowsThePeerSetThatWasSavedAgain)
{
    const QString name = "Two or one";
    savePeerset(name, {{"One", "Another"}, {"6", "71"}}, false);
    ASSERT_TRUE(openGroup("PEERSET", name, "BALANCE SHEET"));
    ASSERT_TRUE(openGroup("HOUSE", "4-MNCA", "BALANCE SHEET"));
    savePeerset(name, {{"One"}, {"6"}}, false);
    EXPECT_EQ(cell(openGroup("PEERSET", name, "BALANCE SHEET"), "No Of Companies", "Latest"), "1");
}

} // namespace
