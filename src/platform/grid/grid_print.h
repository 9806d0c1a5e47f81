#pragma once

#include "platform/grid/grid_scheme.h"
#include "platform/grid/row_breaks.h"
#include "platform/windows/sheet_frame.h"

#include <limits>

class QPagedPaintDevice;
class QPainter;

struct GridPrintOptions
{
    QStringList header = {}; // above the grid on every page, the first line stands out
    // Called when a page begins, with its number from 1 and the number of pages; gives the footer, as many
    // lines for each page.
    std::function<QStringList(int page, int pages)> footer = {};
    Qt::Alignment footerAlign = Qt::AlignLeft;
    QRect cells = {}; // empty: all; fixed rows and columns are repeated beside a selection
    bool repeatFixedRows = true;
    bool repeatFixedCols = true;
    bool lines = true;
    double smallestScale =
        0.7; // grids a little too wide are shrunk down to this; wider ones go on further pages
    GridScheme scheme = {};
};

// A grid on pages: down first, then across. Columns are never cut; RowBreaks tells where rows may part. A
// page with little on it is saved by making all a little smaller, one with nothing is left out. Pages are
// those of the given device, which may be a printer, a PDF or an image.
class GridPrinter
{
public:
    GridPrinter(const GridDocument& grid, const QPaintDevice& device, const GridPrintOptions& options = {});

    int pageCount() const { return int(m_pages.size()); }
    void paintPage(QPainter& painter, int page) const; // from 1; the painter begins at the page's corner

    static constexpr double ScreenDpi = 96;
    // With the lines between them, in pixels.
    static int widthOf(const GridDocument& grid, const QList<int>& cols);
    static int heightOf(const GridDocument& grid, const QList<int>& rows);

private:
    SheetFrame frame(int page, int pages) const;
    QList<int> shownCols(int first, int last) const;
    QList<int> shownRows(int first, int last) const;
    void split(const QRect& cells, double largestScale);
    void splitCols(QList<int> fixed, const QList<int>& cols, double largestScale);
    void splitRows(QList<int> fixed, const QList<int>& rows);
    bool hasFewLeftOver() const;
    bool squeeze(const QRect& cells, double most, const std::function<bool()>& isBetter);
    int headingAbove(int col) const;
    void keepHeadingsWhole();
    void findPages();
    bool hasContents(const QList<int>& cols, const QList<int>& rows) const;

    GridDocument m_grid;
    GridPrintOptions m_options;
    double m_unit; // device units per pixel of the grid's sizes
    double m_scale = 1;
    QSizeF m_page;                       // in pixels
    QRectF m_body;                       // between header and footer
    int m_room = 0;                      // height for the table, in its own pixels
    QList<int> m_fixedCols, m_fixedRows; // on every page
    QList<QList<int>> m_colPages;        // with the fixed ones
    std::optional<RowBreaks> m_breaks;   // of the other rows
    RowBreaks::Pages m_rowPages;
    struct Page
    {
        qsizetype cols, rows; // which of m_colPages and m_rowPages
    };
    QList<Page> m_pages;
};

// Prints the pages from..to; false when the device refuses or there is no such page.
bool printGrid(const GridDocument& grid, QPagedPaintDevice& device, const GridPrintOptions& options = {},
               int from = 1, int to = std::numeric_limits<int>::max());

// Draws the whole grid into a part of the page, shrunk as needed but never larger than on the screen. A right
// edge that isn't beyond the left one means the page's, likewise the bottom; edges beyond the page are cut.
// Gives the rectangle so found.
QRect paintGrid(QPainter& painter, const GridDocument& grid, const QRect& area,
                const GridPrintOptions& options = {});
