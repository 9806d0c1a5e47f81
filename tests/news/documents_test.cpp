/*
 * Runs the PDF download dialog against a local page server and checks what is requested, which
 * files stay in the folder and what the user is told. The server's fields are changed between
 * downloads to give cut, wrong or missing answers. A download has ended when its button is enabled
 * again, and the tests wait for that before they look at files or messages.
 */
#include "news/documents/frm_download_pdfs.h"
#include "support/modal_dialog.h"
#include "support/opened_urls.h"
#include "support/page_server.h"
#include "support/screen_test.h"
#include "support/wait.h"

#include <QDir>
#include <QListWidget>
#include <QPushButton>
#include <QTest>

namespace {

class Documents : public ScreenTest
{
protected:
    // Files left by an earlier test would spoil the lists. The folder's name is already set here,
    // because members are initialised before the constructor's body runs.
    Documents() { QDir(folder).removeRecursively(); }
    // Downloads all that is missing.
    void download(TfrmDownloadPDFs& dialog)
    {
        for (int i = 0; i < dialog.lstPDF->count(); ++i)
            dialog.lstPDF->item(i)->setCheckState(Qt::Checked);
        dialog.btnDownload->click();
        // A failed ASSERT leaves only this method; the calling test goes on.
        ASSERT_TRUE(waitFor([&] { return dialog.btnDownload->isEnabled(); }));
    }
    QStringList files() { return QDir(folder).entryList(QDir::Files); }

    const QString folder = g_DataPath + "Downloads";
};

TEST_F(Documents, OnlyWholePdfFilesAreKept)
{
    PageServer server("%PDF-1.4 report", "application/pdf");
    const QString address = server.url("research").toString();
    // The backslash becomes a slash of the address and a subfolder on disk, while blank and
    // ampersand are percent-encoded. The second name climbs out of the folder and is refused
    // before any request, so one GET remains for two entries.
    TfrmDownloadPDFs all("All", {{"June", "2026\\June & July.pdf"}, {"Secret", "../../secret.pdf"}}, folder,
                         address);
    download(all);
    EXPECT_TRUE(server.received.startsWith("GET /research/2026/June%20%26%20July.pdf "));
    EXPECT_EQ(server.received.count("GET "), 1) << "no name leads out of the folder";
    EXPECT_TRUE(QFile::exists(folder + "/2026/June & July.pdf"));
    EXPECT_TRUE(messages.texts().value(0).startsWith("Secret: "));

    // Without an announced length the size can't show that a file was cut, so the end mark
    // decides: the bare content is dropped, and with %%EOF appended it is kept.
    server.hasLength = false;
    TfrmDownloadPDFs cut("Cut", {{"Cut", "cut.pdf"}}, folder, address);
    download(cut);
    server.content += "\n%%EOF\n";
    TfrmDownloadPDFs whole("Whole", {{"Whole", "whole.pdf"}}, folder, address);
    download(whole);
    // Only the top folder is listed, so the report in the subfolder 2026 doesn't appear.
    EXPECT_EQ(files(), QStringList("whole.pdf"));

    server.hasLength = true;
    server.missing = 10;
    TfrmDownloadPDFs broken("Broken", {{"Broken", "broken.pdf"}}, folder, address);
    download(broken);
    server.missing = 0;
    // Arrives in full and as application/pdf, but doesn't begin like a PDF.
    server.content = "<html>Not found</html>";
    TfrmDownloadPDFs page("Page", {{"Page", "page.pdf"}}, folder, address);
    download(page);
    EXPECT_EQ(files(), QStringList("whole.pdf"));
    // One each for Secret, Cut, Broken and Page; a success says nothing.
    EXPECT_EQ(messages.texts().size(), 4);
}

TEST_F(Documents, WithoutAConnectionOneMessageAndAllTicksStay)
{
    PageServer server("", "application/pdf");
    QList<PdfDocument> documents;
    for (int i = 0; i < 80; ++i)
        documents << PdfDocument{QString("Report %1").arg(i), QString("%1.pdf").arg(i)};
    TfrmDownloadPDFs dialog("Reports", documents, folder, server.url("research").toString());
    const auto ticked = [&] {
        int count = 0;
        for (int i = 0; i < dialog.lstPDF->count(); ++i)
            count += dialog.lstPDF->item(i)->checkState() == Qt::Checked;
        return count;
    };
    server.status = "404 Not Found";
    download(dialog);
    // A missing file doesn't stop the others. The 80 failures are told in one message, cut to ten
    // line breaks.
    EXPECT_EQ(server.received.count("GET "), 80);
    EXPECT_EQ(messages.texts().value(0).count('\n'), 10) << "fits on the screen";
    server.close();
    download(dialog);
    EXPECT_EQ(messages.texts().mid(1), QStringList("There is no connection to the server."));
    // All entries were ticked before the download, so 80 means that none was unticked by the
    // failure and the user can simply try again.
    EXPECT_EQ(ticked(), 80);
}

TEST_F(Documents, AreListedAlsoWhereNobodyTellsWhereTheyComeFrom)
{
    // With the column renamed, the address can't be read, while the list of documents still can.
    database().execute("ALTER TABLE STATSURLS ALTER URL TO ADDRESS");
    ScreenRequest request;
    request.options = {{"kind", "all"}};
    // Set up before the command that opens the dialog. The cast to a reference throws if another
    // kind of dialog appears.
    inNextDialog([this](QDialog& opened) {
        auto& dialog = dynamic_cast<TfrmDownloadPDFs&>(opened);
        EXPECT_EQ(dialog.lstPDF->count(), 24);
        download(dialog);
    });
    desk.run("DownloadSectorReports", request);
    EXPECT_EQ(messages.texts(), QStringList("The database doesn't say where the files come from."));
}

TEST_F(Documents, EnterOpensAReportAndPressesNoButton)
{
    QDir().mkpath(folder);
    QFile file(folder + "/there.pdf");
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.close();
    PageServer server("%PDF-1.4 report", "application/pdf");
    TfrmDownloadPDFs dialog("Reports", {{"There", "there.pdf"}, {"Missing", "missing.pdf"}}, folder,
                            server.url("research").toString());
    // Return in a dialog normally presses its default button. With a missing report ticked, that
    // would start a download and disable the button, which the check below would notice.
    dialog.lstPDF->item(1)->setCheckState(Qt::Checked);
    dialog.show();
    dialog.lstPDF->setFocus();
    dialog.lstPDF->setCurrentRow(0);
    const OpenedUrls opened;
    QTest::keyClick(dialog.lstPDF, Qt::Key_Return);
    EXPECT_EQ(opened.urls().size(), 1);
    EXPECT_TRUE(dialog.btnDownload->isEnabled());
    EXPECT_TRUE(dialog.isVisible());
}

} // namespace
