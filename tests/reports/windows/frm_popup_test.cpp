#include "platform/page/page_view.h"
#include "reports/windows/frm_popup.h"
#include "support/expected_log.h"
#include "support/fake_desk.h"
#include "support/fakes.h"
#include "support/wait.h"

#include <gtest/gtest.h>

#include <QPushButton>
#include <QTest>

TEST(TFrmPopup, KeepsARemarkThatCannotBeSaved)
{
    const FakeMessages messages;
    const ExpectedLog refused("The disk is full");
    FakeDesk desk;
    QWidget owner;
    QString saved;
    bool isFull = true;
    const QPointer popup =
        TFrmPopup::openRemark(desk, owner, "Remark", "First line\n\nThird line", [&](const QString& text) {
            if (isFull)
                throw std::runtime_error("The disk is full");
            saved = text;
        });
    QTest::keyClicks(popup->findChild<PageView*>(), "My ");
    auto* save = popup->findChild<QPushButton*>("BtnSave");
    save->click();
    ASSERT_EQ(TFrmPopup::current(), popup);
    EXPECT_EQ(messages.texts(), QStringList("The disk is full"));
    isFull = false;
    save->click();
    EXPECT_EQ(saved, "My First line\n\nThird line");
    EXPECT_TRUE(waitFor([&] { return !popup; }));
}

TEST(TFrmPopup, AsksBeforeAChangedRemarkGoes)
{
    FakeDesk desk;
    QWidget owner;
    QString saved;
    const auto open = [&] {
        return TFrmPopup::openRemark(desk, owner, "Remark", "Old",
                                     [&](const QString& text) { saved = text; });
    };
    const QPointer popup = open();
    QTest::keyClicks(popup->findChild<PageView*>(), "My ");
    const FakeMessages user({QMessageBox::Cancel, QMessageBox::Yes});
    EXPECT_FALSE(TFrmPopup::open(desk, owner, "Notes", "Of another result"));
    EXPECT_EQ(TFrmPopup::current(), popup);
    EXPECT_NE(open(), popup);
    EXPECT_EQ(saved, "My Old");
    EXPECT_TRUE(TFrmPopup::closeCurrent()); // nothing changed: nobody is asked
}

// With the header and footer that people have typed for all their prints.
TEST(TFrmPopup, PrintsAsWindowsDo)
{
    FakeDesk desk;
    QWidget owner;
    QString printed;
    desk.registry.add("PrintActiveWindow", [&](const ScreenRequest& request, Desk&) {
        const auto* window =
            dynamic_cast<PrintableWindow*>(request.options.value("window").value<QObject*>());
        const PrintObjects objects = window->GetPrintObject();
        printed = window->GetPrintHeader() + ": " +
                  std::get<const PageView*>(objects.items.first().content)->toPlainText();
        return ScreenResult::nothing();
    });
    TFrmPopup* popup = TFrmPopup::open(desk, owner, "Quarter ended June", "Audited");
    popup->findChild<QPushButton*>("SpdPrint")->click();
    EXPECT_EQ(printed, "Quarter ended June: Audited");
    popup->close();
}
