#pragma once

class ScreenRegistry;

// All opening routines of the program. Each folder with screens offers a function of its own,
//
//   void registerFinanceScreens(ScreenRegistry&); // finance/finance_screens.h
//
// and is called here.
void registerScreens(ScreenRegistry& screens);
