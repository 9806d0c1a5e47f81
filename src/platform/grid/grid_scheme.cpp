#include "platform/grid/grid_scheme.h"

// Families whose digits all have one width, so that figures stand in columns.
QFont GridScheme::standardFont()
{
    QFont font;
    font.setFamilies({"Segoe UI", "Noto Sans", "DejaVu Sans Condensed", "DejaVu Sans"});
    font.setPixelSize(12);
    return font;
}
