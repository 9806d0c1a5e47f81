#pragma once

#include <QColor>
#include <QFont>
#include <QString>

#include <optional>

// What a cell, a column or the whole grid asks for; fields left out stay as they were:
//     grid.setFormat(2, 0, {.bold = true, .align = Qt::AlignHCenter});
// An invalid colour, an empty font name and a size of 0 take the own value away again.
struct CellFormat
{
    std::optional<QString> fontName = {};
    std::optional<int> fontSize = {}; // points
    std::optional<bool> bold = {};
    std::optional<bool> italic = {};
    std::optional<bool> underline = {};
    std::optional<QColor> colour = {}; // of the text
    std::optional<QColor> background = {};
    std::optional<Qt::Alignment> align = {}; // horizontal, vertical or both; the part left out stays
    std::optional<bool> wrap = {};
    std::optional<bool> readOnly = {};
    std::optional<QColor> borderColour = {};
    std::optional<int> borderWidth = {};

    static CellFormat ofFont(const QFont& font); // name, size, bold, italic, underline
    bool operator==(const CellFormat&) const = default;
};

// What a cell looks like in the end: its own format, else its column's, else the grid's.
struct CellStyle
{
    QString fontName;
    int fontSize = 0; // 0: the size of the program's font
    bool bold = false;
    bool italic = false;
    bool underline = false;
    QColor colour;     // invalid: the usual text colour
    QColor background; // invalid: that of the grid, or of its fixed cells
    Qt::Alignment align = Qt::AlignLeft | Qt::AlignVCenter;
    bool wrap = false;
    bool readOnly = false;
    QColor borderColour;
    int borderWidth = 0;

    QFont font(const QFont& base = {}) const;
    bool operator==(const CellStyle&) const = default;
};

// Colours and lines of a whole grid; invalid colours are those of the palette.
struct GridLook
{
    QColor background;
    QColor fixedBackground;
    QColor lines;
    QColor fixedLines;
    QColor text;
    bool horizontalLines = true;
    bool verticalLines = true;
    bool isPlaced = false; // rows, columns and pictures have their places and sizes, on paper too

    bool operator==(const GridLook&) const = default;
};
