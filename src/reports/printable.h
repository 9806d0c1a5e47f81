#pragma once

#include <QList>
#include <QPageLayout>
#include <QPointer>
#include <QRect>
#include <QString>

#include <memory>
#include <optional>
#include <variant>

struct ChartDocument;
class GridDocument;
class PageView;
class WebPages;

// One thing that a window prints. The window keeps what the pointer leads to; see keepContent().
struct Printable
{
    std::variant<const GridDocument*, const ChartDocument*, const PageView*> content;
    QString caption = {};        // own header; empty: that of the window
    QRect selection = {};        // selected cells of a grid, (column, row) from 0; what "Selection" prints
    QRectF place = {};           // on one common page: where, in parts of the printable area (0 to 1)
    QSize size = {};             // of a chart on the screen; not given: it isn't shown
    bool keepsFormulas = false;  // of a grid: a workbook gets its formulas, not only their results
    bool keepsMarks = false;     // of a grid: what has a colour there is red in a workbook
    QPointer<WebPages> browser = {}; // shows and prints the page; the PageView has its text for documents
    std::shared_ptr<const void> copy = {};
};

struct PrintObjects
{
    QList<Printable> items = {};
    bool onePage = false; // all items together on one page, each at its place
    std::optional<QPageLayout::Orientation> orientation = {};
};

// Copies take the place of what the window shows. While the user is asked for a file or a printer, jobs go on
// that change sheets or take them away, and pages of the network make room for the next.
void keepContent(PrintObjects& objects);

// What can be printed: every report window, and a chart that floats before them.
class PrintableWindow
{
public:
    virtual ~PrintableWindow() = default;

    virtual QString printTitle() const = 0;
    virtual QString jobTitle() const { return printTitle(); } // names the printer's job and its file
    virtual QString GetPrintHeader() const = 0;
    virtual PrintObjects GetPrintObject(bool allOutputs = false) const = 0;
};
