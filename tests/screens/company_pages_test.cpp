#include "company/snapshot/frm_background.h"
#include "news/items/frm_news.h"
#include "platform/chart/chart_view.h"
#include "platform/page/page_view.h"
#include "support/screen_test.h"

#include <QRadioButton>

class CompanyPages : public ScreenTest
{
protected:
    static void clickText(TProfGrid* grid, const QString& text)
    {
        const int row = grid->document().findRow(text, 1);
        ASSERT_GT(row, 0) << text.toStdString();
        emit grid->cellActivated(1, row);
    }
    QString pageInFront() const
    {
        const auto* news = dynamic_cast<TNews*>(desk.activeWindow());
        return news ? news->WebBrowser1->pageText() : QString();
    }
};

TEST_F(CompanyPages, ASnapshotLeadsToNewsNoticesAndTheWholeChart)
{
    auto* snapshot = open<TfrmBackground>(requestFor(6, "GENERAL", "SNAPSHOT"));
    ASSERT_TRUE(snapshot);
    clickText(snapshot->grdAnnouncements, "Indravanta Electricals names new head of finance");
    EXPECT_TRUE(pageInFront().contains("filled the post from within the company"));
    clickText(snapshot->grdevents, "Bonus Announcement -Bonus 1:1");
    EXPECT_TRUE(pageInFront().contains("Bonus issue in the ratio 1:1")) << "seven years old";

    snapshot->findChild<QRadioButton*>("CheckBox1")->click();
    EXPECT_EQ(snapshot->DBChart1->document().series.back().name, "Volume");
    emit snapshot->DBChart1->doubleClicked();
    EXPECT_EQ(desk.activeWindow()->identity().key(), "COMPANY|SHARE PRICE|CHART|6|local");
    const qsizetype windows = desk.windows().size();
    emit snapshot->DBChart1->doubleClicked();
    EXPECT_EQ(desk.windows().size(), windows);
}

TEST_F(CompanyPages, TheGroupsSnapshotOpensUnderAnyName)
{
    ScreenRequest request = requestFor(6, "CUSTOMISED SCREENS", "ConsolidatedSnapshot~");
    request.dChild = "GROUP ON A PAGE";
    EXPECT_TRUE(open<TfrmBackground>(request));
}
