#include "core/colours/colour_scheme.h"

#include "core/database/connection.h"
#include "core/session/session.h"
#include "platform/text/colour.h"

#include <QFontDatabase>

namespace {

// "Segoe UI,DejaVu Sans|BOLD|9|$00824F1D"; of several faces the first that is installed.
QFont readFont(const QStringList& parts)
{
    QFont font;
    const QStringList faces = parts.value(0).split(',', Qt::SkipEmptyParts);
    for (const QString& face : faces) {
        if (QFontDatabase::hasFamily(face.trimmed())) {
            font.setFamily(face.trimmed());
            break;
        }
    }
    font.setBold(parts.value(1).trimmed().compare("BOLD", Qt::CaseInsensitive) == 0);
    font.setItalic(parts.value(1).trimmed().compare("ITALIC", Qt::CaseInsensitive) == 0);
    if (const int size = parts.value(2).toInt(); size > 0)
        font.setPointSize(size);
    return font;
}

} // namespace

ColourScheme::ColourScheme(TFIBXConnection& database, const QString& index)
{
    // The first scheme stands in for one that is no more.
    const TRecordSet row = database.select(
        "SELECT FIRST 1 * FROM COLORMAS WHERE COLOR_INDEX IN (?, 1) ORDER BY COLOR_INDEX DESC",
        {index.toInt()});
    for (int column = 2; column < row.FieldCount() && !row.Eof(); ++column) {
        const QString name = row.FieldName(column).trimmed().toUpper();
        const QString text = row.FieldAsString(column);
        if (name.contains("FONT")) {
            const QStringList parts = text.split('|');
            m_fonts.insert(name, {readFont(parts), colourFromText(parts.value(3)).value_or(QColor())});
        } else {
            m_colours.insert(name, colourFromText(text).value_or(QColor()));
            if (m_colours.size() == 2)
                m_other = colourFromText(text).value_or(QColor());
        }
    }
}

QColor ColourScheme::colour(const QString& name) const
{
    return m_colours.value(name.trimmed().toUpper(), m_other);
}

GridScheme ColourScheme::gridScheme() const
{
    GridScheme scheme;
    const auto take = [](QColor& target, const QColor& own) {
        if (own.isValid())
            target = own;
    };
    take(scheme.background, m_colours.value("GRID_BG"));
    take(scheme.lines, m_colours.value("GRIDLINE"));
    take(scheme.fixed, m_colours.value("FIXED_COL"));
    take(scheme.fixedLines, m_colours.value("FIXED_GRIDLINE"));
    take(scheme.text, fontColour("DATAFONT"));
    take(scheme.fixedText, fontColour("TITLEFONT"));
    if (hasFont("DATAFONT"))
        scheme.font = font("DATAFONT");
    return scheme;
}

QColor ColourScheme::treeBackground() const
{
    return m_colours.value("TREEVIEW_BG", Qt::white);
}

QColor ColourScheme::instead(const QColor& colour, const ColourScheme& before) const
{
    for (auto known = before.m_colours.begin(); known != before.m_colours.end(); ++known) {
        if (known.value() == colour && m_colours.contains(known.key()))
            return m_colours.value(known.key());
    }
    for (auto known = before.m_fonts.begin(); known != before.m_fonts.end(); ++known) {
        if (known->colour == colour && m_fonts.contains(known.key()))
            return m_fonts.value(known.key()).colour;
    }
    return colour;
}

QFont ColourScheme::font(const QString& name) const
{
    return m_fonts.value(name.trimmed().toUpper()).font;
}

QColor ColourScheme::fontColour(const QString& name) const
{
    return m_fonts.value(name.trimmed().toUpper()).colour;
}

QList<ColourSchemeName> colourSchemes(TFIBXConnection& database)
{
    QList<ColourSchemeName> schemes;
    TRecordSet rows = database.select("SELECT COLOR_INDEX, COLOR_NAME FROM COLORMAS ORDER BY COLOR_NAME");
    for (; !rows.Eof(); rows.MoveNext())
        schemes << ColourSchemeName{rows.FieldAsString(0).trimmed(), rows.FieldAsString(1).trimmed()};
    return schemes;
}

const ColourScheme& userColours()
{
    static ColourScheme scheme;
    static QString shown;
    static const TFIBXConnection* source = nullptr;
    if (g_Connection && (g_ColorIndex != shown || g_Connection != source)) {
        scheme = ColourScheme(*g_Connection, g_ColorIndex);
        shown = g_ColorIndex;
        source = g_Connection;
    }
    return scheme;
}

void chooseColours(const QString& index)
{
    if (index.trimmed() == g_ColorIndex)
        return;
    const ColourScheme before = userColours();
    g_ColorIndex = index.trimmed();
    emit colourChanges().changed(before);
    g_Connection->execute("UPDATE USERMAS SET COLOR_INDEX = ? WHERE USERID = ?", {g_ColorIndex, g_UserId});
}

ColourChanges& colourChanges()
{
    static ColourChanges changes;
    return changes;
}
