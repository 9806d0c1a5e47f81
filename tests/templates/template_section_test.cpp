#include "templates/sections/template_section.h"

#include "support/expected_log.h"
#include "support/screen_test.h"

namespace {

// It goes wrong after its first block.
void addProfits(SectionSheet& sheet)
{
    const BlockRow profits[] = {{"Group Profit", [](auto& c) { return c["AG.NPAMI"]; }}};
    sheet.addBlock(profits, sheet.company.years().mid(0, 2));
    sheet.charts << PlacedChart{QRect(0, 0, 1, 1), {}};
    sheet.company.latest("AG.NO_SUCH_COLUMN");
    sheet.addHeading("Never written");
}
const TemplateSectionFile section("SCHEDULEDETHOLLVEX", addProfits, Accounts::Consolidated);

class TemplateSectionTest : public ScreenTest
{
};

TEST_F(TemplateSectionTest, WritesBelowItsTemplateAndTellsWhatStoppedIt)
{
    const ExpectedLog failure("NO_SUCH_COLUMN");
    const auto* window = open(requestFor(6, "CUSTOMISED SCREENS", "SCHEDULEFMTHOLLVEX~ScheduleDetHollvex"));
    ASSERT_TRUE(window);
    const GridDocument& grid = window->ProfGrid1->document();
    const int last = grid.rowCount() - 2;
    EXPECT_EQ(grid.text(0, last), "Group Profit");
    EXPECT_NEAR(*grid.number(1, last),
                database().selectValue("SELECT NPAMI FROM CAG WHERE CO_CODE = 6 AND YRC = 202603").toDouble(),
                0.005);
    EXPECT_TRUE(grid.text(0, last + 1).contains("could not be read")) << grid.text(0, last + 1).toStdString();
    EXPECT_FALSE(grid.picture(0, 0).isNull());
}

} // namespace
