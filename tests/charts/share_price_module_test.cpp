/*
 * Checks how a request finds its screen and what the share price module does with unusual ones.
 * The first test asks the registry for the routine of a node and opens nothing. The others run
 * requests through the desk: one with odd names of exchanges, one with a separate chart program,
 * which a shell script stands in for and which reports its arguments in a file.
 */
#include "charts/charts_fixture.h"
#include "support/wait.h"

#include <QFile>

using SharePriceModule = ChartScreens;

TEST_F(SharePriceModule, EachNodeHasItsRoutine)
{
    struct Case
    {
        const char* parent;
        const char* screen;
        const char* routine; // empty: no screen
    };
    const Case cases[] = {
        {"SHARE PRICE", "Share Price Data", "ShowSharePriceData"},
        {"SHARE PRICE", "STOCK RETURN", "ShowStockReturn"},
        {"SHARE PRICE", "DELIVERABLE VOLUME", "ShowDealScreen"},
        {"AVERAGES", "DELIVERABLE VOLUME", ""},
        {"AVERAGES", "DELIVERABLEVOLUME", "PeriodDeliverableVolumeSummary"},
        {"SHAREHOLDING PATTERN", "SHARE HOLDING PATTERN_NEW", "ShowShareholdingPattern"},
        {"EQUITY", "SOMETHING", ""},
    };
    for (const Case& each : cases) {
        ScreenRequest request = requestFor(6, each.screen);
        // Parent and screen are looked up together: DELIVERABLE VOLUME has a routine under SHARE
        // PRICE but none under AVERAGES, where the name is written without a space.
        request.hParent = each.parent;
        const ScreenNode* node = desk.registry.find(request).node;
        EXPECT_EQ(node ? node->routine : "", QString(each.routine)) << each.parent << " " << each.screen;
    }
}

TEST_F(SharePriceModule, NothingButAnExchangeReachesATable)
{
    for (const char* exchange : {"OTH", "BSE-NSE", "BSE; DROP TABLE MASTER", ""}) {
        auto* window = open<TfrmSharePrice>(requestFor(6, "STOCK RETURN", {{"exchange", exchange}}));
        ASSERT_TRUE(window);
        EXPECT_EQ(window->cmbAdjustment->currentText(), "BSE") << exchange;
        // The next exchange needs a new window; an open one might be used again and show the BSE
        // from before.
        delete window;
    }
}

// An installation may have a program of its own for charts.
TEST_F(SharePriceModule, SeparateChartProgram)
{
    const QTemporaryDir folder;
    QFile program(folder.filePath("Quorincharts.exe"));
    ASSERT_TRUE(program.open(QIODevice::WriteOnly));
    // The arguments go to another name first and the file is renamed when complete, so whoever
    // sees "started" can read the whole of it.
    program.write("#!/bin/sh\necho \"$@\" > started.tmp\nmv started.tmp started\n");
    program.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    // Closed before it is run: the script has to be on disk in full, and a program still open for
    // writing may not start.
    program.close();
    QFile settings(folder.filePath("settings"));
    ASSERT_TRUE(settings.open(QIODevice::WriteOnly));
    settings.write("Quorincharts=" + folder.path().toUtf8() + "/\n");
    settings.close();
    const QByteArray before = qgetenv("QUORINDALE_SETTINGS");
    qputenv("QUORINDALE_SETTINGS", settings.fileName().toUtf8());
    const auto startedWith = [&folder] {
        QFile started(folder.filePath("started"));
        EXPECT_TRUE(waitFor([&] { return started.exists(); }));
        EXPECT_TRUE(started.open(QIODevice::ReadOnly));
        const QByteArray arguments = started.readAll();
        // Removed, so that the next call waits for a new start and doesn't read the arguments of
        // this one.
        started.remove();
        return arguments;
    };
    const ScreenResult result = desk.run("ShowSharePriceModule", requestFor(17, "CHART"));
    // No window comes of it, but neither does a message: the request was handed to the other
    // program.
    EXPECT_FALSE(result);
    EXPECT_EQ(result.message(), "");
    EXPECT_EQ(startedWith(), "BSE17\n");

    // From the toolbar the company is that of the selection, as the request is empty.
    desk.selected = {"COMPANY", "6", "Indravanta Electricals Ltd"};
    EXPECT_EQ(desk.run("TlBtnQuorinChartClick", {}).message(), "");
    EXPECT_EQ(startedWith(), "BSE6\n");
    desk.selected = {"INDUSTRY", "6-17", "Cement"};
    EXPECT_EQ(desk.run("TlBtnQuorinChartClick", {}).message(), "Select a Company");
    qputenv("QUORINDALE_SETTINGS", before);
}
