#pragma once

class Commands;
class TreePanel;

inline bool g_ScreenUpdationEnabled = false; // open Excel sheets are kept up to date
inline bool g_GraphPopupEnabled = false;

// Shows the tabs, tool buttons and menu entries that the user has been given, and hides the others.
void ApplyScreenComponents(Commands& commands, TreePanel& trees);
