/*
 * Opens online service pages with faked web, dialogs and stored secrets, and checks the requests
 * they send. Commands go through the desk, and the web requests and answers are handled in the
 * event loop, so the tests process events before they look at the outcome. The login is kept as
 * one string, name and password parted by a line break, and is shared by the pages.
 */
#include "news/live/service_page.h"
#include "support/fake_web_pages.h"
#include "support/screen_test.h"
#include "support/wait.h"

#include <QPushButton>

namespace {

class ServicePages : public ScreenTest
{
protected:
    ServicePage* openPage(const char* kind)
    {
        ScreenRequest request;
        request.options = {{"kind", kind}};
        const ScreenResult result = desk.run("OpenServicePage", request);
        desk.present(result);
        QCoreApplication::processEvents();
        // Null if the command gave no window of this kind.
        return dynamic_cast<ServicePage*>(result.window());
    }

    FakeWebPages web;
    FakeDialogs dialogs;
    FakeSecrets secrets;
};

TEST_F(ServicePages, LogInWithALoginOfTheirOwnThatIsAskedForOnce)
{
    // Answers are used up in order: first the name, then the password. The name contains the word
    // Password on purpose, since that is also the placeholder in the service's address; a
    // filled-in name must not be searched for placeholders again.
    dialogs.answer("Password & Co");
    dialogs.answer("s&cret");
    ServicePage* derivatives = openPage("IE2");
    ASSERT_EQ(web.requests.size(), 1);
    EXPECT_EQ(web.requests[0].url, QUrl("https://derivatives.quorindale.invalid/Login.aspx"));
    // The ampersands are encoded as %26, or they would split the fields. %7C is the bar between
    // the service's name and the user's.
    EXPECT_EQ(web.requests[0].body, "User=Password%20%26%20Co%7CANALYST&Pwd=s%26cret");
    EXPECT_EQ(openPage("IE2"), derivatives) << "open already";
    openPage("IE1");
    EXPECT_EQ(web.requests.size(), 2);
    // Still the two questions of the first page; the second service used the stored login.
    EXPECT_EQ(dialogs.asked().size(), 2);

    derivatives->close();
    EXPECT_EQ(web.requests.last().url, QUrl("https://derivatives.quorindale.invalid/Logout.aspx"));
}

TEST_F(ServicePages, MistypedPasswordCanBeReplaced)
{
    secrets.remember("ServiceLogin", "me\nmistyped");
    ServicePage* prices = openPage("IE1");
    ASSERT_EQ(web.requests.size(), 1);
    EXPECT_TRUE(web.requests[0].body.endsWith("=mistyped"));
    auto* const other = prices->findChild<QPushButton*>("BtnLogin");
    // No answer is waiting, so the question counts as cancelled and the stored login must survive.
    other->click();
    EXPECT_EQ(secrets.all().value("ServiceLogin"), "me\nmistyped") << "cancelled";
    dialogs.answer("me");
    dialogs.answer("right");
    other->click();
    EXPECT_TRUE(waitFor([&] { return web.requests.last().body.endsWith("=right"); }));
    EXPECT_EQ(secrets.all().value("ServiceLogin"), "me\nright");
}

TEST_F(ServicePages, TheLoginGoesToNoOpenConnection)
{
    secrets.remember("ServiceLogin", "me\nsecret");
    // A plain http address: its placeholders are sent as they stand, without the login filled in.
    database().execute(
        "UPDATE TPCMAS SET TPCPARAM = 'http://prices.invalid/Login.aspx?u=UserName&p=Password' "
        "WHERE TPCEXE = 'IE3'");
    openPage("IE3");
    ASSERT_EQ(web.requests.size(), 1);
    EXPECT_EQ(web.requests[0].body, "u=UserName&p=Password");
}

TEST_F(ServicePages, APeersetIsUploadedWhenTheServiceSaysSo)
{
    secrets.remember("ServiceLogin", "me\nsecret");
    ScreenRequest set;
    set.hChild = "Steel & tin";
    set.codes = QStringList{"6", "17"};
    const std::pair<const char*, const char*> answers[] = {
        {"", "Peerset 'Steel & tin' Saved & Uploaded Successfully"},
        {"no answer", "Peerset 'Steel & tin' was saved, but not uploaded: no answer"}};
    for (const auto& [failure, told] : answers) {
        web.failure = failure;
        desk.run("UploadPeersetOnline", set);
        // The set is saved at once, but the outcome is told only after the service's answer has
        // been processed in the event loop.
        EXPECT_FALSE(messages.texts().contains(told)) << "not before it has answered";
        QCoreApplication::processEvents();
        EXPECT_EQ(messages.texts().last(), told);
    }
    EXPECT_TRUE(web.requests.first().url.path().endsWith("/saveoffline.aspx"));
    EXPECT_FALSE(web.requests.first().url.hasQuery());
    // The set travels in the body and not in the address, which has no query. The codes 6 and 17
    // are joined by a comma, sent as %2C.
    EXPECT_TRUE(web.requests.first().body.endsWith("&Name=Steel%20%26%20tin&Code=6%2C17"));
}

} // namespace
