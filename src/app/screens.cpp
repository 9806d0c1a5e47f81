#include "app/screens.h"

#include "charts/chart_screens.h"
#include "export/print_windows.h"
#include "finance/finance_screens.h"

void registerScreens(ScreenRegistry& registry)
{
    registerFinanceScreens(registry);
    registerChartScreens(registry);
    registerPrinting(registry);
}
