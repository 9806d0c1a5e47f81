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
    const TRecordSet row = database.select("SELECT * FROM COLORMAS WHERE COLOR_INDEX = ?", {index.trimmed()});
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

QFont ColourScheme::font(const QString& name) const
{
    return m_fonts.value(name.trimmed().toUpper()).font;
}

QColor ColourScheme::fontColour(const QString& name) const
{
    return m_fonts.value(name.trimmed().toUpper()).colour;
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
