#include "platform/grid/grid_scheme.h"

// Families whose digits all have one width, so that figures stand in columns.
QFont GridScheme::standardFont()
{
    QFont font;
    font.setFamilies(
        {"Roboto", "Segoe UI", "Noto Sans", "Open Sans", "DejaVu Sans Condensed", "DejaVu Sans"});
    font.setPixelSize(12);
    return font;
}
