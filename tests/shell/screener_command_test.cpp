#include "platform/controls/tab_pages.h"
#include "reports/screen_registry.h"
#include "shell/commands/commands.h"
#include "shell/main_form.h"
#include "shell/trees/tree_panel.h"
#include "support/database/test_session.h"
#include "support/fakes.h"

#include <QTest>

#include <gtest/gtest.h>

namespace {

TEST(ScreenerCommand, OpensOneWindowInPlaceOfTheTrees)
{
    const TestSession session;
    const FakeMessages messages;
    ScreenRegistry screens;
    screens.addAll();
    TMainForm form(screens);
    form.resize(1200, 800);
    form.show();
    QAction* button = form.commands().action("Tb_Screener");
    form.present(form.run("ProcCheckforScreenerAlreadyExist", {})); // as the tree of saved screens does
    button->trigger();
    button->trigger(); // comes to the front
    ASSERT_EQ(form.windows().size(), 1);
    ASSERT_TRUE(form.focusWidget());
    EXPECT_EQ(form.focusWidget()->objectName(), "edtSearch"); // ready for the name of a company
    EXPECT_TRUE(button->isChecked());
    EXPECT_FALSE(form.trees().isVisible());

    // The File menu has the key too.
    auto* pages = form.activeWindow()->findChild<TabPages*>("PageCntrlScreener");
    for (int i = 0; i < 3; ++i) {
        pages->setCurrentIndex(0);
        QTest::keyClick(&form, Qt::Key_F, Qt::AltModifier);
        EXPECT_EQ(pages->tabText(pages->currentIndex()), "&Filters") << i;
    }

    const auto close = [&form] {
        form.activeWindow()->close();
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    };
    close();
    EXPECT_FALSE(button->isChecked());
    EXPECT_TRUE(form.trees().isVisible());

    form.commands().action("TlBtnTreeView")->trigger();
    button->trigger();
    close();
    EXPECT_FALSE(form.trees().isVisible()) << "the user had hidden them";
}

} // namespace
