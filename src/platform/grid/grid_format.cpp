#include "platform/grid/grid_format.h"

CellFormat CellFormat::ofFont(const QFont& font)
{
    return {.fontName = font.family(),
            .fontSize = font.pointSize(),
            .bold = font.bold(),
            .italic = font.italic(),
            .underline = font.underline()};
}

QFont CellStyle::font(const QFont& base) const
{
    QFont font = base;
    if (!fontName.isEmpty())
        font.setFamily(fontName);
    if (fontSize > 0)
        font.setPointSize(fontSize);
    font.setBold(bold);
    font.setItalic(italic);
    font.setUnderline(underline);
    return font;
}
