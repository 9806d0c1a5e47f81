#include "news/documents/frm_download_pdfs.h"
#include "support/page_server.h"
#include "support/screen_test.h"

#include <QDir>
#include <QListWidget>
#include <QPushButton>
#include <QTest>

namespace {

class Documents : public ScreenTest
{
protected:
    // Downloads all that is missing.
    void download(TfrmDownloadPDFs& dialog)
    {
        for (int i = 0; i < dialog.lstPDF->count(); ++i)
            dialog.lstPDF->item(i)->setCheckState(Qt::Checked);
        dialog.btnDownload->click();
        ASSERT_TRUE(QTest::qWaitFor([&] { return dialog.btnDownload->isEnabled(); }, 20000));
    }
    QStringList files() { return QDir(folder).entryList(QDir::Files); }

    const QString folder = g_DataPath + "Downloads";
};

TEST_F(Documents, OnlyWholePdfFilesAreKept)
{
    PageServer server("%PDF-1.4 report", "application/pdf");
    const QString address = server.url("research").toString();
    TfrmDownloadPDFs all("All", {{"June", "2026\\June & July.pdf"}, {"Secret", "../../secret.pdf"}}, folder,
                         address);
    download(all);
    EXPECT_TRUE(server.received.startsWith("GET /research/2026/June%20%26%20July.pdf "));
    EXPECT_EQ(server.received.count("GET "), 1) << "no name leads out of the folder";
    EXPECT_TRUE(QFile::exists(folder + "/2026/June & July.pdf"));
    EXPECT_TRUE(messages.texts().value(0).startsWith("Secret: "));

    server.missing = 10;
    TfrmDownloadPDFs broken("Broken", {{"Broken", "broken.pdf"}}, folder, address);
    download(broken);
    server.missing = 0;
    server.content = "<html>Not found</html>";
    TfrmDownloadPDFs page("Page", {{"Page", "page.pdf"}}, folder, address);
    download(page);
    EXPECT_EQ(files(), QStringList());
    EXPECT_EQ(messages.texts().size(), 3);
}

} // namespace
