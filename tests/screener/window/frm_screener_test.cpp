#include "reports/window_money.h"
#include "screener/window/screener_window_test.h"

#include "support/expected_log.h"

#include <QClipboard>
#include <QDialogButtonBox>
#include <QListWidget>
#include <QPlainTextEdit>
#include <QScopedValueRollback>
#include <QSpinBox>
#include <QTemporaryDir>
#include <QTextEdit>

namespace {

constexpr int PeriodRow = 5;
constexpr int CriteriaRow = 7;

using Screener = ScreenerWindowTest;

TEST_F(Screener, FromAllListedCompaniesToOne)
{
    click("TvDomain", "Listed Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales", "Net Profit"});
    {
        const FakeMessages forAllFields({QMessageBox::Yes});
        choose(1, PeriodRow, "Latest2");
    }
    EXPECT_EQ(row(preview().document(), PeriodRow), "Year/Base Date/Range\tLatest\tLatest1\tLatest\tLatest1");
    run();
    EXPECT_EQ(sheet()->caption(), "1 Rs. In Cr.");
    EXPECT_EQ(
        row(result(), 0),
        "\tCo_Code\tCo_Name\tNet Sales[Latest]\tNet Sales[Latest1]\tNet Profit[Latest]\tNet Profit[Latest1]");
    const int all = result().rowCount();
    EXPECT_EQ(find<QLabel>("records")->text(), QString::number(all - 1));

    // Less than the figure before can only be found in the same sheet. The criterion is still being typed.
    window->showPage(TFrmScreener::Filters);
    type(3, CriteriaRow, "> 3000");
    {
        const FakeMessages restricted({QMessageBox::Ok});
        run("Active Outputsheet");
    }
    EXPECT_EQ(
        result().rowCount() - 1,
        database()
            .selectValue(
                "SELECT COUNT(*) FROM AG A JOIN LATFIN L ON L.CO_CODE = A.CO_CODE AND A.YRC = L.LATEST "
                "JOIN NEWCOMPDATA N ON N.CO_CODE = A.CO_CODE WHERE N.LISTING_INFO = 'T' AND A.NP > 3000")
            .toInteger());
    EXPECT_LT(result().rowCount(), all);
    EXPECT_EQ(find<QLabel>("selected")->text(), QString::number(all - 1));

    emit sheet()->Grid->cellActivated(2, 2);
    EXPECT_EQ(desk.selected.code, result().text(1, 2));
    EXPECT_EQ(desk.listCodes.size(), result().rowCount() - 1); // to step through
}

TEST_F(Screener, PauseShowsWhatIsThereAndCancelKeepsIt)
{
    click("TvDomain", "All Companies");
    addFields("DAILY PRICES - BSE", {"Closing Price"});
    choose(1, PeriodRow, ""); // a row for each day
    startRun();
    ASSERT_TRUE(QTest::qWaitFor([&] { return !find<QLabel>("lblProgress")->text().isEmpty(); }, 20000));
    press("btnOutputPause");
    const int rows = result().rowCount();
    EXPECT_GT(rows, 1);
    press("BtnSqlExecute");
    EXPECT_EQ(messages.texts().last(), "Already One Query is in Progress...");
    press("btnOutputResume");
    press("btnOutputCancel");
    waitForRun();
    EXPECT_GE(result().rowCount(), rows);
    EXPECT_EQ(find<QLabel>("records")->text(), QString::number(result().rowCount() - 1));
}

TEST_F(Screener, OfferedPeriodsAreAllThatAUserCanPaste)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    const std::pair<const char*, const char*> pasted[] = {
        {"1999", "Latest"}, {"202503", "202503"}, {"latest", "Latest"}};
    for (const auto& [text, after] : pasted) {
        QApplication::clipboard()->setText(text);
        preview().setCurrentCell(1, PeriodRow);
        preview().paste();
        EXPECT_EQ(preview().document().text(1, PeriodRow), after) << text;
    }
}

// Statements may be typed, so they may be wrong.
TEST_F(Screener, AFailedRunLeavesTheSheetsAsTheyWere)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    run();
    const QString before = result().dump();
    type(1, CriteriaRow, "> nonsense");
    const ExpectedLog log("NONSENSE");
    for (const char* place : {"New Outputsheet", "Active Outputsheet"}) {
        const FakeMessages answers(qstrcmp(place, "New Outputsheet") == 0
                                       ? QList<Messages::Button>()
                                       : QList<Messages::Button>{QMessageBox::Ok});
        run(place);
        EXPECT_TRUE(answers.texts().last().contains("NONSENSE")) << place;
        EXPECT_EQ(result().dump(), before) << place;
        EXPECT_EQ(find<TabPages>("OutputpageCntl")->count(), 1) << place;
    }
}

TEST_F(Screener, OwnWorkIsReplacedOnlyAfterAQuestion)
{
    EXPECT_FALSE(window->hasOwnWork());
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    run();
    addFields("BALANCE SHEET", {"Equity Capital"});
    run();
    auto* sheets = find<TabPages>("OutputpageCntl");
    sheets->setCurrentIndex(0);
    emit sheets->chosen(0); // all that there is was run
    EXPECT_EQ(preview().document().colCount(), 2);
    EXPECT_TRUE(messages.shown().isEmpty());

    addFields("BALANCE SHEET", {"Net Block"});
    EXPECT_TRUE(window->hasOwnWork());
    sheets->setCurrentIndex(1);
    {
        const FakeMessages keep({QMessageBox::No, QMessageBox::No, QMessageBox::No});
        emit sheets->chosen(1);
        find<QRadioButton>("RadAgg")->click();
        EXPECT_FALSE(window->close());
        EXPECT_EQ(keep.shown().size(), 3);
    }
    EXPECT_EQ(row(preview().document(), 1), "Display Name\t[Net Sales]\t[Net Block]");
    EXPECT_TRUE(find<QRadioButton>("RadNonAgg")->isChecked());
    const FakeMessages replace({QMessageBox::Yes});
    emit sheets->chosen(1);
    EXPECT_EQ(row(preview().document(), 1), "Display Name\t[Net Sales]\t[Equity Capital]");
}

TEST_F(Screener, AnotherCurrencyChangesWhatIsRunNext)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    type(1, CriteriaRow, "> 100");
    run();
    const QString before = result().dump();
    changeMoney(*window, MoneyView(MoneyView::BaseCurrency, "Rs.", "Mn.", {}));
    EXPECT_EQ(result().dump(), before);
    EXPECT_EQ(preview().document().text(1, CriteriaRow), "> 1000.00");
    run();
    EXPECT_EQ(sheet()->caption(), "2 Rs. In Mn.");
    EXPECT_EQ(result().rowCount(), before.count('\n'));

    // A sheet brings its own currency back, and keeps it when it is narrowed down.
    auto* sheets = find<TabPages>("OutputpageCntl");
    sheets->setCurrentIndex(0);
    emit sheets->chosen(0);
    EXPECT_EQ(preview().document().text(1, CriteriaRow), "> 100");
    changeMoney(*window, MoneyView(MoneyView::BaseCurrency, "Rs.", "Mn.", {}));
    EXPECT_EQ(preview().document().text(1, CriteriaRow), "> 1000.00");
    const FakeMessages restricted({QMessageBox::Ok});
    run("Active Outputsheet");
    EXPECT_EQ(sheet()->caption(), "1 Rs. In Cr.");
    EXPECT_EQ(result().dump(), before);
}

TEST_F(Screener, ASheetIsSavedAsDbfFile)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    run();
    ASSERT_TRUE(window->ownCommands().contains("dbffile"));
    const QTemporaryDir folder;
    FakeDialogs dialogs;
    dialogs.answer(folder.filePath("sales.dbf"));
    window->gridCommand("dbffile");
    EXPECT_TRUE(QFile::exists(folder.filePath("sales.dbf")));
    EXPECT_EQ(messages.texts(), QStringList("sales DBF file exported Succesfully in " + folder.path()));
    window->gridCommand("transposeData1");
    EXPECT_FALSE(window->ownCommands().contains("dbffile"));
}

TEST_F(Screener, ConsolidatedFiguresMayComeFirst)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Profit"});
    run("O/P on Consolidated Priority");
    const int company = result().findRow(u"6", 1);
    ASSERT_GT(company, 0);
    const double profit =
        database().selectValue("SELECT NP FROM CAG WHERE CO_CODE = 6 AND YRC = 202603").toDouble();
    EXPECT_NEAR(result().number(3, company).value_or(0), profit, 0.005);
}

TEST_F(Screener, GroupsOfCompaniesAreRows)
{
    find<QRadioButton>("RadAgg")->click();
    click("TvDomain", "Industry");
    EXPECT_GT(find<NavTree>("TvSelections")->topLevelItemCount(), 10); // all of them
    click("TvDomain", "Industry");
    EXPECT_EQ(find<QLabel>("lblTotal")->text(), "Total: 0");
    click("TvDomain", "Electrical Equipment");
    click("TvDomain", "Private Banks");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Profit"});
    run();
    EXPECT_EQ(result().rowCount(), 3);
    EXPECT_EQ(result().text(1, 1), "Electrical Equipment");
    EXPECT_NEAR(
        result().number(2, 1).value_or(0),
        database()
            .selectValue("SELECT SUM(A.NP) FROM AG A JOIN MASTER M ON M.CO_CODE = A.CO_CODE JOIN LATFIN L ON "
                         "L.CO_CODE = A.CO_CODE AND L.LATEST = A.YRC WHERE M.IND_CODE = '00000141'")
            .toDouble(),
        0.01);
    const FakeMessages restricted({QMessageBox::Ok});
    run("Active Outputsheet");
    EXPECT_EQ(result().rowCount(), 3);
}

TEST_F(Screener, SetsOfGroupsIndicesAndShareGroupsAreRowsToo)
{
    find<QRadioButton>("RadAgg")->click();
    for (const char* kind : {"Peerset", "Indices"})
        node(find<NavTree>("TvDomain"), kind)->setExpanded(true);
    for (const char* group : {"Makers of Machines", "Watch List", "BSE_SENSEX", "BSE - A GROUP"})
        click("TvDomain", group);
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Profit"});
    run();
    const QString profit =
        "SELECT SUM(A.NP) FROM AG A JOIN MASTER M ON M.CO_CODE = A.CO_CODE JOIN LATFIN L ON "
        "L.CO_CODE = A.CO_CODE AND L.LATEST = A.YRC WHERE ";
    const std::pair<const char*, const char*> groups[] = {
        {"Electrical Equipment", "M.IND_CODE = '00000141'"}, // one of the makers of machines
        {"Engineering", "M.IND_CODE = '00000142'"},
        {"Watch List",
         "M.CO_CODE IN (SELECT CAST(CO_CODE AS INTEGER) FROM PEERSET WHERE USERID = 'ANALYST' AND "
         "PS_NAME = 'Watch List')"},
        {"BSE_SENSEX", "M.BSE_SENSEX = 'Y'"},
        {"BSE - A GROUP", "M.SC_GROUP = 'A'"}};
    for (const auto& [name, condition] : groups) {
        const int row = result().findRow(QString(name), 1);
        ASSERT_GT(row, 0) << name;
        EXPECT_NEAR(result().number(2, row).value_or(0),
                    database().selectValue(profit + condition).toDouble(), 0.01)
            << name;
    }
    EXPECT_EQ(result().rowCount(), 9);
}

TEST_F(Screener, CompaniesComeByGroupNameAndFile)
{
    click("TvDomain", "House");
    click("TvDomain", "Indravanta Group");
    const int inGroup = find<NavTree>("TvSelections")->topLevelItemCount();
    EXPECT_EQ(inGroup,
              database().selectValue("SELECT COUNT(*) FROM MASTER WHERE HSE_CODE = 'INDAA'").toInteger());
    auto* search = find<QLineEdit>("edtSearch");
    search->setText("D'Silva");
    emit search->returnPressed(); // the only one comes at once
    EXPECT_EQ(find<QLabel>("lblTotal")->text(), "Total: " + QString::number(inGroup + 1));
    search->setText("Neel");
    emit search->returnPressed();
    EXPECT_GT(find<NavTree>("TvSearchList")->topLevelItemCount(), 1);
    press("BtnMoveAll");
    EXPECT_EQ(find<NavTree>("TvSearchList")->topLevelItemCount(), 0);
    press("BtnDeselAll");
    EXPECT_EQ(find<QLabel>("lblTotal")->text(), "Total: 0");
}

TEST_F(Screener, CriteriaAreJoinedAnewAndTakenBack)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales", "Net Profit"});
    type(1, CriteriaRow, "> 50000");
    type(2, CriteriaRow, "< 100");
    run();
    EXPECT_EQ(result().text(0, 0), "No Such Record(s)");
    press("btnAndOrNot");
    auto* text = find<QTextEdit>("editor");
    ASSERT_TRUE(text->find("And"));
    QTest::keyClicks(text, "Or");
    press("BtnSaveSQL");
    run();
    const int either =
        database()
            .selectValue("SELECT COUNT(*) FROM AG A JOIN LATFIN L ON L.CO_CODE = A.CO_CODE AND L.LATEST "
                         "= A.YRC WHERE A.STO - A.EXD > 50000 OR A.NP < 100")
            .toInteger();
    EXPECT_EQ(result().rowCount() - 1, either);
    // Once more, the text shows what was typed.
    text->window()->close();
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    press("btnAndOrNot");
    text = find<QTextEdit>("editor");
    ASSERT_TRUE(text->find("Or"));
    EXPECT_EQ(text->textCursor().charFormat().foreground().color(), QColor(Qt::red));
    EXPECT_EQ(find<QToolButton>("cmdCurrency")->toolTip(), "RESET");
    press("cmdCurrency");
    run();
    EXPECT_EQ(result().text(0, 0), "No Such Record(s)");
}

TEST_F(Screener, AStatementIsChangedAndRun)
{
    const QScopedValueRollback rate(g_UseCurrentRate, true);
    changeMoney(*window, MoneyView(MoneyView::BaseCurrency, "Rs.", "Mn.", {}));
    click("TvDomain", "Peerset");
    click("TvDomain", "Watch List"); // its companies stand in a table
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    press("BtnShowSQL");
    auto* text = find<QTextEdit>("editor");
    EXPECT_FALSE(text->toPlainText().contains("CONVERSION"));
    text->setPlainText(text->toPlainText().replace("ORDER BY", "AND TAG.STO > 1000 ORDER BY"));
    press("BtnSQLExecute");
    auto* menu = find<QMenu>("PopupTabs");
    menu->actions().first()->trigger();
    delete menu;
    waitForRun();
    EXPECT_EQ(sheet()->caption(), "1 Rs. In Cr."); // what the statement gives without the factors
    EXPECT_GT(result().rowCount(), 2);
    for (int row = 1; row < result().rowCount(); ++row)
        EXPECT_GT(result().number(3, row).value_or(0), 1000);
}

TEST_F(Screener, WhatAColumnHoldsBecomesACriterion)
{
    click("TvDomain", "All Companies");
    addFields("COMPANY", {"Sector"});
    addFields("LATEST PRICES", {"Price Date"});
    const auto showValues = [&](int column) {
        preview().setCurrentCell(column, CriteriaRow);
        press("cmdShowCriteria");
        auto* values = find<QListWidget>("lstTextCriteria");
        EXPECT_TRUE(QTest::qWaitFor([&] { return values->count() > 0; }, 20000));
        return values;
    };
    QListWidget* values = showValues(1);
    values->setCurrentItem(values->findItems("Finance", Qt::MatchExactly).value(0));
    emit values->itemDoubleClicked(values->currentItem());
    emit values->itemDoubleClicked(values->currentItem());
    EXPECT_EQ(preview().document().text(1, CriteriaRow + 1), "like 'Finance'");
    preview().setCurrentCell(2, CriteriaRow);
    emit values->itemDoubleClicked(values->currentItem());
    EXPECT_EQ(messages.texts(), QStringList("This criteria is not for [Price Date] field"));
    values = showValues(2);
    values->setCurrentRow(0);
    emit values->itemDoubleClicked(values->currentItem());
    EXPECT_EQ(preview().document().text(2, CriteriaRow), "between #24.12.2026# and #31.12.2026#");
    run();
    EXPECT_GT(result().rowCount(), 2);
}

TEST_F(Screener, FormulasAreColumnsAndCriteria)
{
    click("TvDomain", "All Companies");
    window->showPage(TFrmScreener::Filters);
    auto* tables = find<NavTree>("TvwTables");
    tables->select(node(tables, "QX Formula")->child(0)); // General
    auto* fields = find<QTreeWidget>("TvwFields");
    emit fields->itemDoubleClicked(node(fields, "Net Margin"), 0);
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Profit"});
    // Compared with one of the user's own, from the menu of a criterion.
    emit preview().menuRequested(&preview(), 1, CriteriaRow, {});
    auto* menu = preview().findChild<QMenu*>();
    ASSERT_TRUE(menu);
    menu->actions().first()->trigger();
    delete menu;
    find<QDialog>("GrpDispFormula")->findChild<QDialogButtonBox*>()->button(QDialogButtonBox::Ok)->click();
    EXPECT_EQ(preview().document().text(1, CriteriaRow), "formula-Margin Over Debt");
    type(1, CriteriaRow, "< formula-Margin Over Debt");
    run();
    EXPECT_GT(result().rowCount(), 2);
    ASSERT_GE(result().findRow(u"6", 1), 0);
    EXPECT_NEAR(result().number(3, result().findRow(u"6", 1)).value_or(0),
                database()
                    .selectValue("SELECT NP / (STO - EXD) * 100 FROM AG WHERE CO_CODE = 6 AND YRC = 202603")
                    .toDouble(),
                0.005);
}

TEST_F(Screener, AFormulaIsWrittenOpenedAndDeleted)
{
    window->showPage(TFrmScreener::Formula);
    click("tvwFormulaTables", "PROFIT AND LOSS ACCOUNT");
    auto* fields = find<QTreeWidget>("tvwFormulaFields");
    emit fields->itemDoubleClicked(node(fields, "Net Profit"), 0);
    press("cmdDiv");
    emit fields->itemDoubleClicked(node(fields, "Net Sales"), 0);
    emit fields->itemDoubleClicked(node(fields, "Net Sales"), 0);
    EXPECT_EQ(messages.texts(), QStringList("Please Select Operator"));
    auto* text = find<QPlainTextEdit>("Memo1");
    EXPECT_EQ(text->toPlainText(), "[AG_FINANCE].[Net Profit] / [AG_FINANCE].[Net Sales]");
    window->showPage(TFrmScreener::Filters); // keeps what is written
    EXPECT_TRUE(window->hasOwnWork());

    auto* kinds = find<ListCombo>("cbFormula");
    auto* names = find<ListCombo>("cmbFormulaName");
    const auto open = [&](const char* kind, const char* name) {
        choose(kinds, kind);
        emit names->opening();
        choose(names, QString(6, ' ') + name);
    };
    const FakeMessages replace({QMessageBox::Yes, QMessageBox::Yes});
    open("QX Formula", "Sales Growth 3 Years");
    EXPECT_EQ(text->toPlainText(), "[AG_FINANCE].[Net Sales]");
    EXPECT_EQ(find<QSpinBox>("EdtCAGR")->value(), 3);
    press("BtnDeleteFormula"); // what is supplied stays
    EXPECT_EQ(replace.shown().size(), 1);
    database().execute(
        "INSERT INTO FORMDEF (USERID, FORMNAME, FOLDERNAME, DISPLAYFORMDEF, AGGRFORMULA) VALUES "
        "('ANALYST', 'Spare', 'General', '[AG_FINANCE].[Net Sales]', 'F')");
    open("User Formula", "Spare");
    press("BtnDeleteFormula");
    EXPECT_EQ(text->toPlainText(), "");
    EXPECT_EQ(database().selectValue("SELECT COUNT(*) FROM FORMDEF WHERE FORMNAME = 'Spare'").toInteger(), 0);
}

TEST_F(Screener, SheetsAreNamedTurnedAndDeleted)
{
    click("TvDomain", "All Companies");
    addFields("PROFIT AND LOSS ACCOUNT", {"Net Sales"});
    run();
    const QString before = result().dump();
    FakeDialogs dialogs;
    dialogs.answer("Mine & yours");
    window->gridCommand("ChangeOutputsheetCaption1");
    EXPECT_EQ(sheet()->caption(), "Mine & yours Rs.  In Cr.");
    window->gridCommand("transposeData1");
    EXPECT_EQ(row(result(), 2).left(30), "Co_Name\tAkashagarbha Hospitals");
    window->gridCommand("transposeData1");
    EXPECT_EQ(result().dump(), before);
    window->gridCommand("transposeData1");
    {
        const FakeMessages restricted({QMessageBox::Ok});
        run("Active Outputsheet");
    }
    EXPECT_EQ(result().dump(), before);
    const FakeMessages yes({QMessageBox::Yes});
    window->gridCommand("DeleteOutput1");
    EXPECT_FALSE(sheet());
    EXPECT_TRUE(preview().isVisible());
}

} // namespace
