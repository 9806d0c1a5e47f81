#include "reports/navigation/saved_title.h"
#include "support/database/test_session.h"
#include "support/fakes.h"
#include "support/opened_urls.h"
#include "support/print_text.h"
#include "tree_screens.h"

#include <gtest/gtest.h>

// A note keeps only the title of its window, and routes change what the tree asked for.
TEST(SavedTitle, LeadsBackToEveryScreen)
{
    TestSession session;
    RoutingDesk desk;
    const FakeMessages messages;
    const OpenedUrls browser;
    int reopened = 0;
    for (const ScreenRequest& request : screensOfTree(desk)) {
        const Selection entry = entryFor(request, {"COMPANY", "6", "Indravanta Electricals Limited"});
        std::unique_ptr<ReportWindow> window(openFor(entry, request, desk).window());
        static const QStringList kinds = {"COMPANY", "INDUSTRY", "HOUSE"};
        if (!window || !kinds.contains(window->identity().module))
            continue;
        const QString title = window->identity().title(), text = textOf(*window);
        desk.present(ScreenResult::window(window.get()));
        EXPECT_EQ(show_Module_asper_Note(title, desk).window(), window.get()) << title.toStdString();
        desk.selected = {"COMPANY", "11", "Neeladhvani Bank Limited"};
        window.reset();
        const std::unique_ptr<ReportWindow> again(show_Module_asper_Note(title, desk).window());
        ASSERT_TRUE(again) << title.toStdString();
        EXPECT_EQ(textOf(*again), text) << title.toStdString();
        EXPECT_EQ(again->identity().title(), title);
        ++reopened;
    }
    EXPECT_GT(reopened, 50);
    const QString padded = "Company | Finance | Balance Sheet | Indravanta Electricals Limited | 6 | | ";
    EXPECT_TRUE(std::unique_ptr<ReportWindow>(show_Module_asper_Note(padded, desk).window()));
    EXPECT_FALSE(
        show_Module_asper_Note("PEERSET|FINANCE|BALANCE SHEET|Steel|Steel|FINANCE|BALANCE SHEET|", desk));
}
