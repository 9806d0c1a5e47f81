#pragma once

#include <QDate>
#include <QString>

#include <variant>

class GridDocument;

// What a cell of a grid is for a spreadsheet. Figures are as they are shown: 1.004 in "0.00" is 1. Of the
// texts, only dates as 31/12/2026, 31-12-2026 and 31-Dec-2026 and plain numbers as 1,234.50 and 7.5% are
// taken for what they mean; so "00123", "7E5" and "=1+1" stay as they are.
struct CellValue
{
    std::variant<std::monostate, double, QDate, QString> value;
    QString format = {}; // of a number or date: #,##0.00
};

CellValue cellValue(const GridDocument& grid, int col, int row);
