#include "app/screens.h"

#include "finance/finance_screens.h"

void registerScreens(ScreenRegistry& registry)
{
    registerFinanceScreens(registry);
}
