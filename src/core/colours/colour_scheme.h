#pragma once

#include <QColor>
#include <QFont>
#include <QHash>

class TFIBXConnection;

// The colours and fonts that a user has chosen, by the names that layout rows use for them. Letter case
// doesn't matter.
class ColourScheme
{
public:
    ColourScheme() = default;
    explicit ColourScheme(TFIBXConnection& database, const QString& index = "1");

    // A name that the scheme lacks has its second colour, as the layout rows expect.
    QColor colour(const QString& name) const;
    bool hasFont(const QString& name) const { return m_fonts.contains(name.toUpper()); }
    QFont font(const QString& name) const;
    QColor fontColour(const QString& name) const;

private:
    struct Font
    {
        QFont font;
        QColor colour;
    };

    QHash<QString, QColor> m_colours;
    QColor m_other;
    QHash<QString, Font> m_fonts;
};

// That of the user who is logged in; read again when another one is chosen.
const ColourScheme& userColours();
