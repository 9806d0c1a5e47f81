#pragma once

#include "screener/model/screener_column.h"

#include <span>

// A column as the preview shows it, one property in each row, and as documents store it. The numbers of the
// rows stand in stored documents, so they never change.
namespace PreviewRow {
constexpr int Header = 0;
constexpr int Caption = 1;
constexpr int Alias = 2;
constexpr int Display = 3;
constexpr int Order = 4;
constexpr int Period = 5;
constexpr int Proximity = 6;
constexpr int FirstCriterion = 7;
constexpr int LastCriterion = 47;
constexpr int FirstFormula = 69; // formulas that criteria name
constexpr int LastFormula = 78;
} // namespace PreviewRow

// "True" or "False" for Display. Empty for a row that columns don't have.
QString previewText(const ScreenerColumn& column, int row);
void setPreviewText(ScreenerColumn& column, int row, const QString& text);
QString previewLabel(int row); // "Display Name"

// Where an element of a document belongs, in any letter case: "YRCFROM" 5; "Criteria" with "Condition-8" 8,
// with no name of its own 7. -1: no row of a column.
int GetPreviewRowIndex(const QString& element, const QString& child = {});

// The elements of a column that hold one text each, in the order in which documents have them.
struct ColumnElement
{
    int row;
    const char* name;
    QString ScreenerColumn::*text;
};
std::span<const ColumnElement> columnElements();
