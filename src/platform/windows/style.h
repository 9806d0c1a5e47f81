#pragma once

class QApplication;

// The look of the whole program: font, palette, spacing and style sheet (style.qss). Windows set none of
// their own; painted widgets take their colours from the palette.
void applyStyle(QApplication& app);
