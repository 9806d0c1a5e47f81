/*
 * Opens commodity sheets by code and view, then moves between them by clicking a name and taking
 * whichever window is in front.
 */
#pragma once

#include "sector/frm_sector.h"
#include "support/screen_test.h"

// Views of a commodity, as the tree opens them.
class SectorScreens : public ScreenTest
{
protected:
    TISectorForm* openSheet(const QString& code, const QString& view)
    {
        ScreenRequest request = requestFor(0, "COMMODITY SHEET", view);
        request.package = "8";
        request.module = "COMMODITY";
        request.code = code;
        request.coName =
            database()
                .selectValue("SELECT COMMODITYNAME FROM COMMODITYMASTER_KIV WHERE COMMODITYCODE = ?", {code})
                .toString();
        return open<TISectorForm>(request);
    }
    // What a click on a name opens.
    TISectorForm* follow(TISectorForm* window, const QString& name, int column = 2)
    {
        const int row = window->document().findRow(name, column);
        EXPECT_GE(row, 0) << name.toStdString();
        clickCell(window, column, row);
        // Null if the front window is of another type, and the same window if the click opened
        // nothing, so callers compare it with where they started.
        return dynamic_cast<TISectorForm*>(desk.activeWindow());
    }
};
