#pragma once

#include <span>

// One entry of a menu, tool bar or pop-up menu. Entries stand in their place in the order of the table.
struct CommandRow
{
    enum Traits { None = 0, Menu = 1, Check = 2, Hidden = 4 };

    const char* place; // name of the menu or tool bar; for shortcuts, their category
    const char* name;  // "-": a line between entries
    const char* text = "";
    const char* icon = "";
    const char* hint = "";
    const char* keys = "";
    int traits = None;
};

std::span<const CommandRow> commandTable();

// A command that does what another one does, and only while that one can.
struct CommandAlias
{
    const char* name;
    const char* target;
};

std::span<const CommandAlias> commandAliases();
