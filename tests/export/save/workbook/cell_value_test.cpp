#include "export/save/workbook/cell_value.h"

#include "platform/grid/grid_document.h"

#include <gtest/gtest.h>

namespace {

std::string shown(const CellValue& cell)
{
    if (const auto* number = std::get_if<double>(&cell.value))
        return QString("%1 as %2").arg(*number, 0, 'g', 15).arg(cell.format).toStdString();
    if (const auto* date = std::get_if<QDate>(&cell.value))
        return (date->toString(Qt::ISODate) + " as " + cell.format).toStdString();
    return std::holds_alternative<QString>(cell.value) ? "text" : "nothing";
}

} // namespace

TEST(CellValue, FiguresKeepWhatIsShown)
{
    const std::tuple<double, const char*, const char*> cases[] = {
        {7.5, "0.00%", "7.5 as 0.00\"%\""},   {1234.5, "#,##0.00", "1234.5 as #,##0.00"},
        {1.004, "0.00", "1 as 0.00"},         {-2, "0", "-2 as 0"},
        {123, "000000", "123 as 000000"},     {2.5, "#.##", "2.5 as #.0"},
        {12.345, "", "12.345 as 0.000"},      {0.25, "", "0.25 as 0.00"},
        {5, "+0.0 x", "5 as \"+\"0.0\" x\""},
    };
    GridDocument grid(1, 1);
    for (const auto& [value, pattern, expected] : cases) {
        grid.setNumber(0, 0, value, pattern);
        EXPECT_EQ(shown(cellValue(grid, 0, 0)), expected);
    }
    grid.setFormula(0, 0, "1/4", "0.0%");
    EXPECT_EQ(shown(cellValue(grid, 0, 0)), "0.3 as 0.0\"%\"");
}

TEST(CellValue, OnlyPlainNumbersAndDatesAreMoreThanText)
{
    const std::pair<const char*, const char*> cases[] = {
        {"1,234.50", "1234.5 as #,##0.00"},
        {"12,34,567.50", "1234567.5 as #,##0.00"},
        {"(1,234.50)", "-1234.5 as #,##0.00;(#,##0.00)"},
        {" -12 ", "-12 as 0"},
        {"180.00%", "180 as 0.00\"%\""},
        {"31/12/2026", "2026-12-31 as dd/mm/yyyy"},
        {"30-6-2026", "2026-06-30 as d-m-yyyy"},
        {"30-Dec-2026", "2026-12-30 as dd-mmm-yyyy"},
        {"12/31/2026", "text"},
        {"31/12/1850", "text"},
        {"00123", "text"},
        {"7E5", "text"},
        {"=1+1", "text"},
        {"1,23", "text"},
        {"(2 of 3)", "text"},
        {"1234567890123456", "text"},
        {"", "nothing"},
    };
    GridDocument grid(1, 1);
    for (const auto& [text, expected] : cases) {
        grid.setText(0, 0, text);
        EXPECT_EQ(shown(cellValue(grid, 0, 0)), expected) << text;
    }
    grid.setText(0, 0, "Bonus\r\nissue"); // as Windows ends lines
    EXPECT_EQ(std::get<QString>(cellValue(grid, 0, 0).value), "Bonus\nissue");
}
