#pragma once

#include "charts/price_chart/frm_graph.h"
#include "charts/prices/frm_beta.h"
#include "platform/chart/chart_view.h"
#include "platform/controls/date_picker.h"
#include "reports/windows/frm_share_price.h"
#include "support/screen_test.h"

// Screens of the share-price nodes.
class ChartScreens : public ScreenTest
{
protected:
    static ScreenRequest requestFor(int company, const QString& screen, const QVariantMap& options = {})
    {
        return ScreenTest::requestFor(company, "SHARE PRICE", screen, options);
    }
};
