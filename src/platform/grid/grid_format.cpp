#include "platform/grid/grid_format.h"

CellFormat CellFormat::ofFont(const QFont& font)
{
    return {.fontName = font.families().join(','),
            .fontSize = font.pointSize(),
            .bold = font.bold(),
            .italic = font.italic(),
            .underline = font.underline()};
}

QFont CellStyle::font(const QFont& base) const
{
    QFont font = base;
    // Other families follow in case the first one isn't installed, those of the grid last.
    if (!fontName.isEmpty())
        font.setFamilies(fontName.split(',') + base.families());
    if (fontSize > 0)
        font.setPointSize(fontSize);
    font.setBold(bold);
    font.setItalic(italic);
    font.setUnderline(underline);
    return font;
}
