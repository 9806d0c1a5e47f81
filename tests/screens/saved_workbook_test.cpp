#include "core/figures/periods.h"
#include "export/refresh/frm_company.h"
#include "export/save/report_sheet.h"
#include "export/save/workbook/read_workbook.h"
#include "platform/controls/nav_tree.h"
#include "platform/controls/search_combo.h"
#include "reports/navigation/node_info.h"
#include "reports/navigation/tree_loader.h"
#include "reports/navigation/tree_nodes.h"
#include "support/opened_urls.h"
#include "support/screen_test.h"
#include "support/shown_window.h"

#include <QMainWindow>
#include <QPushButton>
#include <QTemporaryDir>
#include <QTest>

namespace {

class SavedWorkbook : public ScreenTest
{
protected:
    void save(std::initializer_list<const char*> screens)
    {
        WorkbookWriter writer;
        for (const char* screen : screens) {
            const GridWindow* window = open(requestFor(6, "FINANCE", screen));
            ASSERT_TRUE(window);
            writer.addSheet(sheetReport(*window), screen);
        }
        ASSERT_EQ(writer.save(path), "");
    }
    // Formulas beside the balance sheet, with the results that they had then.
    void addGrowth()
    {
        OfficeFile file(ReadWorkbook::contentOf(path));
        for (pugi::xml_node row : file.edit("xl/worksheets/sheet1.xml").child("sheetData")) {
            const int number = row.attribute("r").as_int();
            const QByteArray cell = QString("<c r='H%1'><f>B%1/C%1-1</f><v>7</v></c>").arg(number).toLatin1();
            row.append_buffer(cell.constData(), size_t(cell.size()));
        }
        QByteArray content;
        ASSERT_EQ(file.finish(content), "");
        QFile written(path);
        ASSERT_TRUE(written.open(QIODevice::WriteOnly));
        written.write(content);
    }
    std::unique_ptr<TFrmCompany> openWindow()
    {
        FakeDialogs dialogs;
        dialogs.answer(path);
        desk.present(UpdateSavedFile({}, desk));
        return std::unique_ptr<TFrmCompany>(shownWindow<TFrmCompany>());
    }

    OpenedUrls opened;
    QTemporaryDir folder;
    QString path = folder.filePath("Accounts.xlsx");
};

} // namespace

// The latest prices may be days old.
TEST_F(SavedWorkbook, NamesTheDayOnWhichItsFiguresEnd)
{
    const SheetReport report = sheetReport(*open(requestFor(6, "AVERAGES", "VOLUME")));
    EXPECT_TRUE(report.title.endsWith("  As on 30/12/2026")) << report.title.toStdString();
    EXPECT_FALSE(report.screen.contains("2026"))
        << report.screen.toStdString(); // an update brings the latest
}

TEST_F(SavedWorkbook, FollowsTheChosenCompanyAndKeepsTheAnalystsFormulas)
{
    save({"BALANCE SHEET"});
    addGrowth();
    const QByteArray before = ReadWorkbook::contentOf(path);
    const std::unique_ptr<TFrmCompany> window = openWindow();
    ASSERT_TRUE(window);
    EXPECT_EQ(window->CmbCompany->currentText(), "Company 6");
    window->CmbCompany->showPopup();
    ASSERT_TRUE(window->CmbCompany->selectCode("11"));
    emit window->CmbCompany->chosen(window->CmbCompany->index());
    ASSERT_TRUE(QTest::qWaitFor([this] { return !opened.urls().isEmpty(); }));

    const ReadWorkbook book(path);
    const QMap<QString, QString> cells = book.cells("BALANCE SHEET");
    EXPECT_TRUE(cells["A2"].startsWith("s COMPANY/FINANCE/BALANCE SHEET/11/Neeladhvani"))
        << cells["A2"].toStdString();
    const TRecordSet bank =
        database().select("SELECT FIRST 1 SHARECAP FROM AG WHERE CO_CODE = 11 ORDER BY YRC DESC");
    EXPECT_EQ(cells["B5"], "n " + QString::number(bank.FieldAsFloat(0)) + " 0.00");
    EXPECT_EQ(cells["H5"], "f B5/C5-1 = ");
    EXPECT_FALSE(cells.values().contains("s       Inventories"));
    EXPECT_EQ(ReadWorkbook::contentOf(folder.filePath("Accounts (previous).xlsx")), before);
    EXPECT_EQ(messages.texts(), QStringList());
}

TEST_F(SavedWorkbook, TheMarkOfAProgramThatCrashedIsIgnoredOnce)
{
    save({"BALANCE SHEET"});
    QFile mark(folder.filePath(".~lock.Accounts.xlsx#"));
    ASSERT_TRUE(mark.open(QIODevice::WriteOnly));
    const std::unique_ptr<TFrmCompany> window = openWindow();
    ASSERT_TRUE(window);
    const FakeMessages answers({QMessageBox::Ignore});
    window->BtnUpdateAll->click();
    EXPECT_TRUE(QTest::qWaitFor([this] { return !opened.urls().isEmpty(); }));
    EXPECT_EQ(answers.shown().size(), 1);
}

TEST_F(SavedWorkbook, UpdatesWhatItCanAndNamesTheRest)
{
    save({"BALANCE SHEET", "INVESTMENTS"});
    {
        OfficeFile file(ReadWorkbook::contentOf(path));
        file.edit("xl/worksheets/sheet2.xml").append_child("sheetProtection").append_attribute("sheet") = 1;
        QByteArray content;
        ASSERT_EQ(file.finish(content), "");
        QFile written(path);
        ASSERT_TRUE(written.open(QIODevice::WriteOnly));
        written.write(content);
    }
    const std::unique_ptr<TFrmCompany> window = openWindow();
    ASSERT_TRUE(window);
    window->BtnUpdateAll->click();
    ASSERT_TRUE(QTest::qWaitFor([this] { return !opened.urls().isEmpty(); }));
    EXPECT_EQ(messages.texts(),
              QStringList{"These sheets were left as they are:\nINVESTMENTS: The sheet is protected."});
}

TEST_F(SavedWorkbook, FollowsCommoditiesButNoSinglePrice)
{
    ScreenRequest request = requestFor(0, "COMMODITY SHEET", "PRICE");
    request.package = "8";
    request.module = "COMMODITY";
    request.code = "STL";
    request.coName = "Steel";
    GridWindow* steel = open(request);
    ASSERT_TRUE(steel);
    WorkbookWriter writer;
    writer.addSheet(sheetReport(*steel), "PRICE");
    ASSERT_EQ(writer.save(path), "");
    const std::unique_ptr<TFrmCompany> window = openWindow();
    ASSERT_TRUE(window);
    window->CmbCompany->showPopup();
    ASSERT_TRUE(window->CmbCompany->selectCode("COP"));
    emit window->CmbCompany->chosen(window->CmbCompany->index());
    ASSERT_TRUE(QTest::qWaitFor([this] { return !opened.urls().isEmpty(); }));
    EXPECT_EQ(ReadWorkbook(path).cells("PRICE")["A2"], "s COMMODITY/COMMODITY SHEET/PRICE/COP/Copper");

    clickCell(steel, 2, 2);
    ASSERT_NE(desk.activeWindow(), steel);
    EXPECT_EQ(sheetReport(*desk.activeWindow()).screen, "");
}

TEST_F(SavedWorkbook, ReportsKeepTheirTitlesViewsAndCurrencies)
{
    NavTree tree;
    MakeTree("System", tree);
    WorkbookWriter writer;
    struct Report
    {
        const char *name, *list = "", *choice = "", *currency = "";
    };
    for (const auto& [name, list, choice, currency] :
         {Report{"Delivery Details"},
          {"Board Meeting"},
          {"Five Years"},
          {"Balance Sheet"},
          {"Cash Flow", "", "", "S1"},
          {"Balance Sheet - Consolidated", "CmbCommonsize", "Common Size"},
          {"Segment Finance", "CmbDetail", "Segment Geographical"}}) {
        const QTreeWidgetItem* node = tree.at(SearchNode(name, tree));
        ASSERT_TRUE(node) << name;
        ScreenRequest request = requestOf(node);
        request.code = "6";
        request.coName = "Indravanta Electricals Ltd";
        request.entry = {"COMPANY", request.code, request.coName};
        request.currency = currency;
        request.unit = *currency ? "Mn." : "";
        GridWindow* window = open(request);
        ASSERT_TRUE(window) << name;
        if (*list) {
            choose(window, list, choice);
            go(window);
        }
        writer.addSheet(sheetReport(*window), name);
    }
    ScreenRequest segments = requestFrom(
        "COMPANY|QUARTERLY|CONSOLIDATED RESULTS|6|Indravanta Electricals Ltd|QUARTERLY|CONSOLIDATED RESULTS");
    segments.options = {{"kind", QString::number(SegmentKind("Segment Geographical"))}};
    const ScreenResult batch = desk.run("ShowSegmentResults", segments);
    ASSERT_TRUE(batch.window());
    writer.addSheet(sheetReport(*batch.window()), "Segments");
    ASSERT_EQ(writer.save(path), "");
    const ReadWorkbook before(path);
    const std::unique_ptr<TFrmCompany> window = openWindow();
    ASSERT_TRUE(window);
    window->BtnUpdateAll->click();
    ASSERT_TRUE(QTest::qWaitFor([this] { return !opened.urls().isEmpty() || !messages.texts().isEmpty(); }));
    EXPECT_EQ(messages.texts(), QStringList());
    const ReadWorkbook after(path);
    for (const QString& sheet : before.sheets())
        EXPECT_EQ(after.cells(sheet), before.cells(sheet)) << sheet.toStdString();
}

// No window is the active one just after the dialog that asks for the file.
TEST_F(SavedWorkbook, TheWindowForItStaysBeforeTheMainWindow)
{
    save({"BALANCE SHEET"});
    QMainWindow mainWindow;
    mainWindow.show();
    QApplication::setActiveWindow(nullptr);
    const std::unique_ptr<TFrmCompany> window = openWindow();
    ASSERT_TRUE(window);
    EXPECT_EQ(window->parentWidget(), &mainWindow);
}

TEST_F(SavedWorkbook, SaysWhenItHoldsNoReport)
{
    WorkbookWriter writer;
    writer.addSheet({});
    ASSERT_EQ(writer.save(path), "");
    EXPECT_FALSE(openWindow());
    EXPECT_EQ(messages.texts(), QStringList{"No Data To Update"});
}
