#pragma once

#include "platform/grid/grid_scheme.h"
#include "reports/printable.h"

#include <functional>
#include <memory>

class QPainter;
class QPaintDevice;

struct SheetTexts
{
    QStringList header;
    std::function<QStringList(int page, int pages)> footer; // pages = 0: a single sheet, not counted
    GridScheme scheme;
};

// A grid, a chart, a page of text or a whole window on sheets of paper. It holds copies, so that the window
// may change or close while it is printed.
class PrintSheets
{
public:
    explicit PrintSheets(const SheetTexts& texts) : m_texts(texts) {}
    virtual ~PrintSheets() = default;

    bool hasRoom(const QPaintDevice& device) const; // between header and footer

    // What suits the contents, when an upright sheet has this width in pixels of the screen.
    virtual QPageLayout::Orientation orientation(double width) const = 0;
    // What takes its time begins here, for all items of a job before the first is printed.
    virtual void prepare(const QPageLayout&) {}
    virtual bool isReady() const { return true; }
    virtual bool hasFailed() const { return false; }
    virtual int layOut(const QPaintDevice& device) = 0;         // the number of sheets
    virtual void paint(QPainter& painter, int sheet) const = 0; // from 1

protected:
    const SheetTexts m_texts;
};

std::unique_ptr<PrintSheets> sheetsOf(const Printable& item, const SheetTexts& texts, bool selectionOnly);
std::unique_ptr<PrintSheets> commonSheetOf(const PrintObjects& objects, const SheetTexts& texts);
