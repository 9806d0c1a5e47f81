#include "platform/controls/tab_pages.h"
#include "shell/commands/commands.h"
#include "shell/trees/tree_panel.h"
#include "shell/whole_program.h"

#include <QTest>

namespace {

using ScreenerCommand = WholeProgram;

TEST_F(ScreenerCommand, OpensOneWindowInPlaceOfTheTrees)
{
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

    const auto close = [this] {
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
