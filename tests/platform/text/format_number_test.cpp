#include "platform/text/format_number.h"
#include "support/print_text.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

TEST(FormatNumber, ShowsValuesAfterThePattern)
{
    const struct
    {
        double value;
        const char* pattern;
        const char* text;
    } cases[] = {
        {2.675, "0.00", "2.68"},
        {-2.675, "0.00", "-2.68"},
        {1.005, "0.00", "1.01"},
        {0.285, "0.00", "0.29"},
        {9.995, "0.00", "10.00"},
        {0.005, "0.00", "0.01"},
        {0.0049, "0.00", "0.00"},
        {-0.004, "0.00", "0.00"},
        {-0.0, "0", "0"},
        {0.5, "0", "1"},
        {1234567.891, "0.00", "1234567.89"},
        {1234567.891, "#,##0.00", "1,234,567.89"},
        {-999999.999, "#,##0.00", "-1,000,000.00"},
        {999, "#,##0.00", "999.00"},
        {12.3, "0.0", "12.3"},
        {12.30, "#.##", "12.3"},
        {0.5, "#.##", ".5"},
        {12, "#.##", "12"},
        {7.456, "0.00%", "7.46%"},
        {200903, "000000", "200903"},
        {93, "000000", "000093"},
        {1e21, "0", "1000000000000000000000"},
        {1e-300, "0.00", "0.00"},
        {1.23e-5, "0.0000", "0.0000"},
        {std::nan(""), "0.00", ""},
        {std::numeric_limits<double>::infinity(), "0.00", ""},
    };
    for (const auto& c : cases)
        EXPECT_EQ(formatNumber(c.value, QString(c.pattern)).toStdString(), c.text)
            << c.value << " in " << c.pattern;
}

TEST(CellNumber, ReadsWhatCellsShow)
{
    const struct
    {
        const char* text;
        double value;
    } numbers[] = {
        {"12.5", 12.5},
        {" 1,234.50 ", 1234.5},
        {"12,34,567", 1234567},
        {"(12.5)", -12.5},
        {"-7.5%", -7.5},
        {"+3", 3},
        {".5", 0.5},
        {"5.", 5},
        {"1.5E+10", 1.5e10},
        {"2e-3", 0.002},
        {"1,234,567", 1234567},
    };
    for (const auto& c : numbers)
        EXPECT_EQ(cellNumber(QString(c.text)), c.value) << c.text;

    for (const char* text :
         {"",         " ",       "NA", "-",       "--5",    "(-5)", "()",  "%",    "1 234", "1.2.3", "1,2",
          "1234,567", "12,3456", ",5", "1.5,000", "12-Mar", "inf",  "nan", "0x10", "1e999", "5-"})
        EXPECT_FALSE(cellNumber(QString(text))) << text;
}
