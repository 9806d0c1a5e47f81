#pragma once

#include "platform/grid/grid_scheme.h"

#include <QColor>
#include <QFont>
#include <QMap>
#include <QObject>

class TFIBXConnection;

// The colours and fonts that a user has chosen, by the names that layout rows use for them. Letter case
// doesn't matter.
class ColourScheme
{
public:
    ColourScheme() = default;
    explicit ColourScheme(TFIBXConnection& database, const QString& index = "1");

    bool isEmpty() const { return m_colours.isEmpty(); }
    // A name that the scheme lacks has its second colour, as the layout rows expect.
    QColor colour(const QString& name) const;
    bool hasFont(const QString& name) const { return m_fonts.contains(name.toUpper()); }
    QFont font(const QString& name) const;
    QColor fontColour(const QString& name) const;

    // What every grid is painted with, and the ground of trees; without a scheme those of the program.
    GridScheme gridScheme() const;
    QColor treeBackground() const;

    // What stands in this scheme for a colour that another one gave to a cell; any other colour stays.
    QColor instead(const QColor& colour, const ColourScheme& before) const;

private:
    struct Font
    {
        QFont font;
        QColor colour;
    };

    QMap<QString, QColor> m_colours;
    QColor m_other;
    QMap<QString, Font> m_fonts;
};

struct ColourSchemeName
{
    QString index;
    QString name;
};
QList<ColourSchemeName> colourSchemes(TFIBXConnection& database);

// That of the user who is logged in; read again when another one is chosen.
const ColourScheme& userColours();

// The user takes another scheme: kept in his settings, and everything that is open follows at once.
void chooseColours(const QString& index);

class ColourChanges : public QObject
{
    Q_OBJECT

signals:
    void changed(const ColourScheme& before);
};
ColourChanges& colourChanges();
