#include "app/screens.h"

#include "reports/screen_registry.h"

void registerScreens(ScreenRegistry&) {}
