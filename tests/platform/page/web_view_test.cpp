#include "platform/page/web_view.h"
#include "support/page_server.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

#include <QSignalSpy>
#include <QTest>

namespace {

constexpr int patience = 30000;

} // namespace

TEST(WebView, PostsFormsAndTellsWhatCame)
{
    PageServer server("<html><title>T</title><body><p>Live prices</p></body></html>");
    server.formEnd = "pwd=b";
    QWidget window;
    WebView view(&window);
    QSignalSpy loaded(&view, &WebPages::loaded);
    view.post(server.url("login"), "uid=a&pwd=b", {{"Content-Type", "application/x-www-form-urlencoded"}});
    ASSERT_TRUE(loaded.wait(patience));
    EXPECT_EQ(view.url(), server.url("login"));
    EXPECT_TRUE(server.received.startsWith("POST /login "));
    EXPECT_TRUE(server.received.contains("Content-Type: application/x-www-form-urlencoded"));

    QString text;
    view.text([&](const QString& got) { text = got; });
    for (int i = 0; i < 100 && text.isEmpty(); ++i)
        QTest::qWait(50);
    EXPECT_EQ(text.trimmed(), "Live prices");
}

TEST(WebView, FailuresAreTold)
{
    PageServer server("");
    const QUrl closed = server.url("page");
    server.close();
    QWidget window;
    WebView view(&window);
    for (const QUrl& url :
         {QUrl("file:///etc/passwd"), QUrl("javascript:alert(1)"), QUrl("http://"), closed}) {
        QSignalSpy failed(&view, &WebPages::failed);
        view.open(url);
        ASSERT_TRUE(failed.count() == 1 || failed.wait(patience)) << url.toString().toStdString();
        EXPECT_FALSE(failed[0][1].toString().isEmpty());
    }
}
