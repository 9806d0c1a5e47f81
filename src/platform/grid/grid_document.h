#pragma once

#include "platform/grid/grid_format.h"

#include <QImage>
#include <QRect>
#include <QSharedDataPointer>
#include <QStringList>
#include <QVariantMap>

#include <functional>

struct GridStorage;

// Small drawn signs beside the text.
enum class CellMark : quint8 { None, Plus, Minus, Sort, SortUp, SortDown };
enum class CellCheck : quint8 { None, Unticked, Ticked };
// Fill: scaled into the whole merged rectangle.
enum class PicturePlace : quint8 { Beside, Above, Below, Fill };

// What a row stands for, so that nobody needs to find it by its caption or its position.
struct RowData
{
    QString key = {};
    QString field = {};
    QString currOpt = {}; // how its figures are converted: "N", "R", "B", ...
    int level = 0;        // the parent is the nearest row above with a lower level
    bool open = false;    // the rows below it were opened from it
    QVariantMap tags = {};
    int period = 0;         // YYYYMM, where rows are periods; 0: that of the column
    bool isSummary = false; // made from other rows: totals, statistics; no data of its own

    bool operator==(const RowData&) const = default;
};

struct ColumnData
{
    QString key = {};
    QString field = {};
    QString currOpt = {};
    int period = 0; // YYYYMM; 0: figures of no period
    QVariantMap tags = {};

    bool operator==(const ColumnData&) const = default;
};

// What changed since the last notification. Cells outside `cells` look as before, unless `layout` is set:
// then counts, sizes, merges or the order of rows or columns may differ too.
struct GridChange
{
    QRect cells;
    bool layout = false;
};

// How cell names in formulas are meant: firstCell is the cell called A1.
struct FormulaNames
{
    QPoint firstCell = {0, 0};
    QString badReference = QStringLiteral("#VALUE!"); // shown for a name outside the grid

    bool operator==(const FormulaNames&) const = default;
};

// The contents of a grid: texts, numbers, formats, merged cells, sizes, pictures, data of rows and columns.
//
// Cells are addressed (column, row) from 0; fixed rows and columns are ordinary cells. Reading outside the
// grid gives nothing, writing there does nothing. Copying is free until one of the copies changes; a copy has
// no observer.
//
// Merged cells are one cell: each member reads and writes the same text, format, picture and check box.
//
// Formats: the last write wins. A column format takes the cells' own values of the same fields away, except
// their alignment (headings stay centred when their column is aligned afterwards). A row format is given to
// each cell.
class GridDocument
{
public:
    static constexpr int DefaultColumnWidth = 64;
    static constexpr int DefaultRowHeight = 18;
    // Columns and rows up to this size are lines or hidden keys: left out of copied text.
    static constexpr int HairSize = 5;

    GridDocument(int columns = 0, int rows = 0);
    GridDocument(const GridDocument& other);
    GridDocument& operator=(const GridDocument& other); // the observer stays and is told
    ~GridDocument();

    // Size. New rows and columns are blank; lowering a count cuts from the end and forgets what stood there.
    int colCount() const;
    int rowCount() const;
    void setColCount(int count);
    void setRowCount(int count);
    void setSize(int columns, int rows);
    // Everything gone but the grid's own format, look and default sizes.
    void reset(int columns = 0, int rows = 0);
    bool contains(int col, int row) const;

    // Fixed counts may be set before the rows and columns exist; they never exceed them when read.
    int fixedCols() const;
    int fixedRows() const;
    void setFixedCols(int count);
    void setFixedRows(int count);
    bool isFixed(int col, int row) const { return col < fixedCols() || row < fixedRows(); }

    // An index equal to the count appends. Rows inserted above a fixed row become fixed.
    void insertRows(int at, int count = 1);
    // For totals and details: formulas that count the rows around them leave them out.
    void insertApart(int at, int count = 1);
    // Many lines at once, in ascending order, as formulas follow only once: a new row above each of these,
    // and each of these removed.
    void insertApart(const QList<int>& places);
    void removeRows(QList<int> rows);
    void insertCols(int at, int count = 1);
    void removeRows(int at, int count = 1); // the last row of a grid stays; setRowCount(0) empties it
    void removeCols(int at, int count = 1);
    void moveRow(int from, int to); // to: its index afterwards
    void moveCol(int from, int to);
    void swapRows(int a, int b);
    void swapCols(int a, int b);
    int appendRow(const QStringList& texts = {}, int firstCol = 0); // its index

    // Text. A text is shown as written, also when it begins with "=".
    QString text(int col, int row) const;
    void setText(int col, int row, const QString& text);
    // Empty texts for further members of merged cells leave the text of the first.
    void setRowTexts(int row, const QStringList& texts, int firstCol = 0);
    bool isEmpty(int col, int row) const; // no text
    // The first row from fromRow on with this text, trimmed and without regard to case; -1: none.
    int findRow(QStringView text, int col, int fromRow = 0) const;

    // Numbers. The value stays behind the text that the pattern gives it; no pattern: the shortest text.
    void setNumber(int col, int row, double value, const QString& pattern = QStringLiteral("0.00"));
    std::optional<double> number(int col, int row) const; // as shown: 1.004 in "0.00" is 1
    bool isNumber(int col, int row) const { return number(col, row).has_value(); }
    bool isFigure(int col, int row) const; // written as a number, not as a text that reads like one
    // How a figure or the result of a formula is shown, as formatNumber takes it; nothing for texts.
    std::optional<QString> numberPattern(int col, int row) const;
    // A figure keeps what was first written while it is shown in another currency or unit: showNumber and
    // showText change what is seen, showBase shows the first again.
    std::optional<double> baseNumber(int col, int row) const; // not rounded by its pattern
    QString baseText(int col, int row) const;
    void showNumber(int col, int row, double value, const QString& pattern = QStringLiteral("0.00"));
    void showText(int col, int row, const QString& text);
    void showBase(int col, int row);

    // Formulas ("Sum(B2:B9)/2", "=" is optional) are evaluated when the cell is read.
    void setFormula(int col, int row, const QString& formula, const QString& pattern = {});
    QString formula(int col, int row) const; // empty for other cells
    FormulaNames formulaNames() const;
    void setFormulaNames(const FormulaNames& names);

    // Formats.
    CellStyle style(int col, int row) const;
    CellFormat format(int col, int row) const; // the cell's own fields only
    CellFormat columnFormat(int col) const;
    void setFormat(int col, int row, const CellFormat& format);
    void setFormat(const QRect& cells, const CellFormat& format);
    void setColumnFormat(int col, const CellFormat& format);
    void setRowFormat(int row, const CellFormat& format);
    void setGridFormat(const CellFormat& format);
    // Every colour that cells, columns or the grid ask for, as the function gives it.
    void changeColours(const std::function<QColor(const QColor&)>& change);
    GridLook look() const;
    void setLook(const GridLook& look);

    void setBold(int col, int row, bool bold = true) { setFormat(col, row, {.bold = bold}); }
    void setAlign(int col, int row, Qt::Alignment align) { setFormat(col, row, {.align = align}); }
    void setColour(int col, int row, const QColor& colour) { setFormat(col, row, {.colour = colour}); }
    void setBackground(int col, int row, const QColor& colour)
    {
        setFormat(col, row, {.background = colour});
    }
    void setFont(int col, int row, const QFont& font) { setFormat(col, row, CellFormat::ofFont(font)); }
    QColor background(int col, int row) const { return style(col, row).background; }

    // Merged cells. Texts are joined, empty ones left out; a merge over a part of another takes in all of it.
    void merge(int firstCol, int firstRow, int lastCol, int lastRow, const QString& separator = {});
    void merge(const QRect& cells, const QString& separator = {});
    void unmerge(int col, int row); // text and format stay in the first cell
    void unmergeRow(int row);
    QRect span(int col, int row) const; // the merged rectangle, or the cell alone; empty outside the grid
    bool isMerged(int col, int row) const;
    bool isJoinedToRowAbove(int row) const; // by merged cells
    QList<QRect> merges() const;            // from top to bottom

    // Sizes in pixels. 0 hides, and so does setColVisible(false), which keeps the width for later. Hidden
    // cells still answer.
    int colWidth(int col) const; // 0 when hidden either way
    int rowHeight(int row) const;
    void setColWidth(int col, int width);
    void setRowHeight(int row, int height);
    bool isColVisible(int col) const;
    void setColVisible(int col, bool visible);
    int defaultColWidth() const;
    int defaultRowHeight() const;
    void setDefaultRowHeight(int height); // for every row without a height of its own
    bool isColShown(int col) const { return colWidth(col) > HairSize; }
    bool isRowShown(int row) const { return rowHeight(row) > HairSize; }

    // Signs, pictures, check boxes, hints, free values.
    CellMark mark(int col, int row) const;
    void setMark(int col, int row, CellMark mark);
    QImage picture(int col, int row) const;
    PicturePlace picturePlace(int col, int row) const;
    void setPicture(int col, int row, const QImage& picture, PicturePlace place = PicturePlace::Beside);
    CellCheck check(int col, int row) const;
    void setCheck(int col, int row, CellCheck check);
    bool isTicked(int col, int row) const { return check(col, row) == CellCheck::Ticked; }
    QString hint(int col, int row) const;
    void setHint(int col, int row, const QString& hint);
    QVariant value(int col, int row) const;
    void setValue(int col, int row, const QVariant& value);
    QPoint findValue(const QVariant& value) const; // wherever its cell stands now; (-1, -1): nowhere

    // Data of rows and columns; they travel with them.
    RowData rowData(int row) const;
    void setRowData(int row, const RowData& data);
    ColumnData colData(int col) const;
    void setColData(int col, const ColumnData& data);

    // Rows that open: children follow their parent and have a higher level.
    // openRow inserts blank ones and gives the index of the first; closeRow removes all that belong to the
    // row. The row's Plus and Minus marks change with it.
    int rowLevel(int row) const;
    int parentRow(int row) const;    // -1: none
    int lastChildRow(int row) const; // the row itself when it has none
    int openRow(int row, int count);
    void closeRow(int row);

    // Puts the rows from `first` on into a new order: order[i] is the row that comes to first + i.
    void reorderRows(int first, const std::vector<int>& order);

    // Everything of a cell, or of a row with the cells merged in it, also from another document.
    void copyCell(const GridDocument& from, int fromCol, int fromRow, int toCol, int toRow);
    void copyRow(const GridDocument& from, int fromRow, int toRow);

    // The shown cells, tab-separated; merged cells give their text once. For tests: lines end with "\n" and
    // without tabs, line breaks in cells are written as "|".
    QString dump() const;
    // The same of some cells for the clipboard: CR LF between lines, texts with line breaks in quotes.
    QString copyText(const QRect& cells) const;

    // One observer, usually the view. Within a Batch it is told once, at the end.
    void setObserver(std::function<void(const GridChange&)> observer);
    class Batch
    {
    public:
        explicit Batch(GridDocument& document);
        ~Batch();
        Batch(const Batch&) = delete;
        Batch& operator=(const Batch&) = delete;

    private:
        GridDocument& m_document;
    };

private:
    void insertRows(int at, int count, bool areApart);
    void changed(const QRect& cells, bool layout = false);
    void cellChanged(int col, int row);
    void layoutChanged() { changed({}, true); }
    void setOpen(int row, bool open);

    QSharedDataPointer<GridStorage> d;
    std::function<void(const GridChange&)> m_observer;
    GridChange m_pending;
    bool m_isPending = false;
    int m_batches = 0;
};
