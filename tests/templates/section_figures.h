#pragma once

#include "support/screen_test.h"

// Where a figure stands in a report, and the statement that gives it.
struct SectionFigure
{
    const char* name; // of the template
    int company;
    const char* block; // the caption that it stands below; empty: the first of all
    const char* row;
    const char* column; // its period, as a heading shows it, or its number
    const char* sql;
};

inline void PrintTo(const SectionFigure& figure, std::ostream* out)
{
    *out << figure.name << " " << figure.company << ": " << figure.block << ", " << figure.row << ", "
         << figure.column;
}

// Tables of figures; what holds for each of them stands in section_figures_test.cpp.
class SectionFigures : public ScreenTest, public testing::WithParamInterface<SectionFigure>
{
};
