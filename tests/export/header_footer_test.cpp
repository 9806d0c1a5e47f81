#include "export/header_footer_dialog.h"

#include "core/session/session.h"
#include "support/print_text.h"

#include <QCheckBox>
#include <QPlainTextEdit>
#include <gtest/gtest.h>

TEST(PrintHeader, OwnTextJoinsOrReplacesTheWindows)
{
    const QString grid = "Balance Sheet - Himgiri Cement\r\nIndustry : Cement\r\nHouse : ";
    struct Case
    {
        QString own;
        TCustomHeaderFooter custom;
        QStringList lines;
    };
    const Case cases[] = {
        {grid, {}, {"Balance Sheet - Himgiri Cement", "Industry : Cement"}},
        {"Share Price|BSE |2009", {}, {"Share Price", "BSE", "2009"}},
        {grid,
         {.HeaderText = " Draft\nfor the board ", .AllowHeader = true},
         {"Balance Sheet - Himgiri Cement", "Industry : Cement", "Draft", "for the board"}},
        {grid, {.HeaderText = "Draft", .MergeHeader = false, .AllowHeader = true}, {"Draft"}},
        {grid, {.MergeHeader = false, .AllowHeader = true}, {}},
    };
    for (const Case& each : cases)
        EXPECT_EQ(printHeader(each.own, each.custom), each.lines);
}

TEST(PrintFooter, NamesProgramTimeAndPages)
{
    const QString before = std::exchange(g_MsgCaption, "Quorindale Neo");
    const QDateTime time({2009, 4, 3}, {15, 5});
    const QString counted = "Quorindale Neo  -  03/04/2009  03:05 PM    -   Page : 2 of 3";
    EXPECT_EQ(BuildPrintFooter({}, time, 2, 3), QStringList{counted});
    EXPECT_EQ(BuildPrintFooter({}, time), QStringList{"Quorindale Neo  -  03/04/2009  03:05 PM"});

    TCustomHeaderFooter custom{.FooterText = "Confidential", .AllowFooter = true};
    EXPECT_EQ(BuildPrintFooter(custom, time, 2, 3), (QStringList{"Confidential", counted}));
    custom.MergeFooter = false;
    EXPECT_EQ(BuildPrintFooter(custom, time, 2, 3), QStringList{"Confidential"});
    custom.FooterText.clear();
    EXPECT_EQ(BuildPrintFooter(custom, time, 2, 3), QStringList{counted});
    g_MsgCaption = before;
}

TEST(HeaderFooterDialog, OnlyTickedPartsCount)
{
    THeaderFooterDialog dialog;
    auto* header = dialog.findChild<QPlainTextEdit*>("memoHeader");
    EXPECT_FALSE(header->isEnabled());
    dialog.findChild<QCheckBox*>("chkHeader")->click();
    EXPECT_TRUE(header->isEnabled());
    header->setPlainText("Draft");
    dialog.findChild<QCheckBox*>("chkMergeHeader")->click();
    dialog.findChild<QPlainTextEdit*>("memoFooter")->setPlainText("Not to be printed");

    const TCustomHeaderFooter settings = dialog.settings();
    EXPECT_TRUE(settings.AllowHeader);
    EXPECT_FALSE(settings.MergeHeader);
    EXPECT_EQ(settings.HeaderText, "Draft");
    EXPECT_FALSE(settings.AllowFooter);
    EXPECT_EQ(settings.FooterText, "");
}
