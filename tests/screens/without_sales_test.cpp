#include "reports/windows/grid_window.h"
#include "support/database/test_session.h"
#include "support/routing_desk.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

// Neither 0 nor the profit itself.
TEST(Screens, ShowNoMarginWithoutSales)
{
    TestSession session;
    for (const char* table : {"QUARTERLY", "HY3", "HYREPORTED"})
        session->execute("UPDATE " + QString(table) + " SET GROSS_STO = 0, STOHYL = 0 WHERE CO_CODE = 6");
    session->execute("UPDATE CONQUARTERLY SET GROSS_STO = 0, STO = 0 WHERE CO_CODE = 6");
    RoutingDesk desk;
    static const QRegularExpression margin("Margin \\(%\\)$|M\\(%\\)$|to Net Sales \\(%\\)$");
    for (const char* screen : {"QUARTERLY|REPORTED", "QUARTERLY|CONSOLIDATED RESULTS", "FULL YEARLY|REPORTED",
                               "QUARTERLY|TRAILING QUARTERS"}) {
        SCOPED_TRACE(screen);
        const QString request = "COMPANY|%1|6|Company 6|%1";
        auto* window = dynamic_cast<GridWindow*>(desk.open(requestFrom(request.arg(screen))).window());
        ASSERT_TRUE(window);
        const GridDocument& grid = window->document();
        int margins = 0;
        for (int row = grid.fixedRows(); row < grid.rowCount(); ++row) {
            if (!grid.text(0, row).contains(margin))
                continue;
            ++margins;
            for (int column = 1; column < grid.colCount(); ++column)
                EXPECT_FALSE(grid.number(column, row))
                    << grid.text(0, row).toStdString() << ": " << grid.text(column, row).toStdString();
        }
        EXPECT_GT(margins, 0);
    }
}
