#include "shell/settings/widget_colours.h"

#include "core/colours/colour_scheme.h"

#include <QWidget>

void setColours(QWidget& part, const QString& ground, const QString& font)
{
    const ColourScheme& colours = userColours();
    if (colours.isEmpty())
        return;
    QPalette palette = part.palette();
    palette.setColor(QPalette::Window, colours.colour(ground));
    if (colours.hasFont(font)) {
        palette.setColor(QPalette::WindowText, colours.fontColour(font));
        part.setFont(colours.font(font));
    }
    part.setPalette(palette);
    part.setAutoFillBackground(true);
}
