#pragma once

#include "platform/grid/grid_document.h"

#include <QPalette>

#include <memory>

class QPainter;

// Draws and measures the contents of cells, the same for a window, a print page and an image. Of the palette
// it takes Base and Text, Button and ButtonText (fixed cells), Mid (marks and check boxes).
class CellPainter
{
public:
    explicit CellPainter(const QFont& font = {}, const QPalette& palette = {});
    ~CellPainter();

    // One cell or merged rectangle into `area` (without its lines): background, picture, mark, check box,
    // text, border. Of a cell that is only partly to be seen, the text stays within `shown`.
    void paint(QPainter& painter, const QRect& area, const GridDocument& grid, int col, int row,
               const QRect& shown = {}) const;

    // Where the check box of the cell, or its mark, is drawn within `area`; empty when it has none.
    QRect checkRect(const QRect& area, const GridDocument& grid, int col, int row) const;

    // What the cell needs to show everything; a wrapped text is broken at `width`.
    QSize contentSize(const GridDocument& grid, int col, int row, int width) const;

private:
    struct Face;
    struct Parts;
    using Faces = std::vector<std::unique_ptr<Face>>;
    static std::shared_ptr<Faces> facesFor(const QFont& font);

    const Face& face(const CellStyle& style) const;
    Parts parts(const QRect& area, const GridDocument& grid, int col, int row, const CellStyle& style,
                bool hasText) const;
    int sharedWithMark(const QString& text, const CellStyle& style, int width) const;
    void paintText(QPainter& painter, const QRect& area, const QString& text, const CellStyle& style) const;

    QFont m_font;
    QPalette m_palette;
    std::shared_ptr<Faces> m_faces;
};
